/*
 * Defines the medical forms: injury report, treatment, physio note and illness report. Fields
 * refer to each other by their names and to other forms by id, as plain text and numbers that the
 * compiler can't check, so a renamed field has to be changed wherever its name is quoted. The
 * physio note and the injury report show treatments through the same embedded field.
 */
import { column, embedded, EVENT, field, form, section, when } from './formBuilder.ts'

/**
 * The embedded list, the summary in the injury report and the treatment form itself must all have
 * this id, or the first two would point at another form.
 */
const TREATMENT_ID = 105

/**
 * The three field names are those of the treatment form below and must match it letter for letter.
 * Both forms hold this very object, not copies, so a change made to it through one shows in the
 * other.
 */
const linkedTreatments = embedded('FormRelatedEvent', 'Treatments', {
  formId: TREATMENT_ID,
  fieldNames: ['Method', 'Treated For (min)', 'Notes'],
  appliesTo: { formType: 'EVENT', matchAll: true, filters: [] },
  startMonthShift: -1,
  endMonthShift: -1,
})

/**
 * makeHistory in history.ts looks for the id 104 before it adds injuries and their linked
 * treatments; under another id these would be left out. 'Training Status' is quoted by the
 * condition of 'Return to training', which holds for 'Modified training' and 'No training' but not
 * for 'Full training', so that option's wording counts as well. 'Date of Injury' is quoted twice,
 * by 'Days Since Injury' and in the equation of 'Next Review'. 'Recent Wellness' takes two fields
 * of form 101, and its dateSelection carries a maximum of 5 results.
 */
export const injuryReport = form(
  EVENT,
  104,
  'Injury Report',
  { category: 'Medical', icon: 'Injury', groupEntry: false, instructions: '<p>For the physiotherapists.</p>' },
  [
    section('What happened', {}, [
      field('OSICS Injury Diagram', 'Injury', { required: true, properties: { 'maxiumumn-number-items': '4' } }),
      field('Body Area', 'Painful Areas', { properties: { 'maxiumumn-number-items': '3' } }),
      field('OSIICS version 13 Diagram', 'Coded Diagnosis'),
      field('Date', 'Date of Injury', {
        required: true,
        properties: { 'date-default': 'Today', 'date-restrict-future': 'True', 'date-format': 'DD MMM YYYY' },
      }),
      field('Time', 'Time of Injury'),
      field('Search List', 'Activity', {
        options: ['Swimming', 'Running', 'Strength training', 'Jumping', 'Throwing', 'Warm-up', 'Travel', 'Free time'],
      }),
      field('Paragraph Text', 'Description', { instructions: 'In your own words: <i>what were you doing?</i>' }),
    ]),
    section('Status', {}, [
      field('Single Selection', 'Training Status', {
        required: true,
        options: ['Full training', 'Modified training', 'No training'],
      }),
      field('Time Difference Calculation', 'Days Since Injury', {
        properties: { 'date-from': 'Date of Injury', 'time-display-units': 'day' },
      }),
      field('Date Calculation', 'Next Review', { properties: { equation: 'Date of Injury + 14' } }),
    ]),
    section('Return to training', { applicableWhen: when('Training Status', 'Not Equal To', 'Full training') }, [
      field('Date', 'Expected Return'),
      field('Tick', 'Coach Informed', { options: ['No', 'Yes'] }),
    ]),
    section('Documents', {}, [
      field('Image', 'Photo', { properties: { 'max-files-size': '10' } }),
      field('Document', 'Scan'),
      field('Documents', 'Letters', { properties: { 'max-files-count': '3' } }),
      field('Wet Signature', 'Athlete’s Signature'),
    ]),
    section('Treatment', {}, [
      linkedTreatments,
      field('Related Event Summary', 'All Methods', {
        formId: TREATMENT_ID,
        properties: { 'relatedevent-fieldname': 'Method', concatenate: 'True' },
      }),
      embedded('FormReport', 'Recent Wellness', {
        formId: 101,
        fieldNames: ['Muscle Soreness', 'Wellness Score'],
        dateSelection: { type: 'historyselectionmodel', value: { maximumResults: 5 } },
        properties: { 'show-about-column': 'No', 'show-by-column': 'No', 'show-add-row-button': 'False' },
      }),
      embedded('FormDashboard', 'Squad Readiness', { dashboardBuilderId: 401 }),
    ]),
    section('Medical staff', { properties: { 'Restriction.Policies': '8' } }, [
      field('Paragraph Text', 'Confidential Notes', { properties: { 'field-entry-restriction': 'Coaches Only' } }),
    ]),
  ],
)

/**
 * 'Method' is read by name from the injury report's 'All Methods', and together with 'Treated For
 * (min)' and 'Notes' from the embedded list. readOnlyForAthletes ends up on the form object,
 * beside the schema, while 'entry-mode' goes into the schema's properties. groupEntry isn't given,
 * so it stays true here, unlike in the injury and illness reports.
 */
export const treatment = form(
  EVENT,
  TREATMENT_ID,
  'Treatment',
  {
    category: 'Medical',
    icon: 'Injury',
    readOnlyForAthletes: true,
    properties: { 'entry-mode': 'Linked Entry Only' },
  },
  [
    section('Treatment', {}, [
      field('Dropdown', 'Method', {
        required: true,
        options: ['Massage', 'Manual therapy', 'Taping', 'Ice bath', 'Exercises'],
      }),
      field('Positive Whole Number', 'Treated For (min)'),
      field('Single Line Text', 'Notes'),
      field('Entered By', 'Therapist'),
      field('Entered On', 'Written On'),
    ]),
  ],
)

/** With every kind of file that a field can hold. */
export const physioNote = form(EVENT, 112, 'Physio Note', { category: 'Medical', icon: 'Injury' }, [
  section('Visit', {}, [
    field('Paragraph Text', 'Findings'),
    field('Image', 'Photo', { properties: { 'max-files-size': '10' } }),
    field('Documents', 'Letters', { properties: { 'max-files-count': '3', 'max-files-size': '5' } }),
  ]),
  section('Exercise at home', {}, [
    field('External Video', 'Exercise', { defaultValue: 'exercises|squat.webm|strength' }),
    field('Whole Number', 'Repetitions'),
    field('Wet Signature', 'Signature', { instructions: 'I have understood the exercise.' }),
  ]),
  section('Healing', {}, [
    column('Date', 'Day'),
    column('Whole Number', 'Swelling (mm)'),
    column('Image', 'Picture', { properties: { 'max-files-size': '10' } }),
  ]),
  section('Earlier', {}, [linkedTreatments]),
])

/**
 * The device properties name one reading each: saturation and pulse have different keys although
 * both begin with 'masimo-pulseox'. The change in heart rate can be negative, so it is a 'Whole
 * Number' with limits of -60 and 60 rather than a 'Positive Whole Number'. Limits and the default
 * of 'Contagious' are text, as property values and defaults are throughout.
 */
export const illnessReport = form(
  EVENT,
  106,
  'Illness Report',
  { category: 'Medical', icon: 'Illness', groupEntry: false },
  [
    section('Illness', {}, [
      field('OSICS Illness Diagram', 'Illness', { required: true }),
      field('OSICS Medical Diagram', 'Other Condition'),
      field('OSICS Diagram with Medical', 'Related Injury'),
      field('Body Area Summary', 'Affected Areas', { properties: { 'maxiumumn-number-items': '5' } }),
      field('True / False', 'Contagious', { defaultValue: 'False' }),
      field('Number', 'Temperature (°C)', {
        instructions: 'Use the squad’s thermometer.',
        properties: { 'numeric-format': '0.0', 'bluetooth-device-bluetooth-input': 'kinsa-thermometer-c' },
      }),
      field('Whole Number', 'Oxygen Saturation (%)', {
        properties: { 'bluetooth-device-bluetooth-input': 'masimo-pulseox-spo2' },
      }),
      field('Whole Number', 'Pulse (bpm)', { properties: { 'bluetooth-device-bluetooth-input': 'masimo-pulseox-pr' } }),
      field('Whole Number', 'Change in Resting Heart Rate (bpm)', {
        properties: { 'minimum-value': '-60', 'maximum-value': '60' },
      }),
    ]),
  ],
)
