/*
 * Defines two profile forms and an event form for body measurements as plain data handed to the
 * helpers of formBuilder. Many fields of the event form hold no input of their own: they point at
 * the profile form or at other event forms by a form id and the label of a field there. The
 * equations name fields by label too, so a label works as a key, and renaming one means changing
 * the texts that mention it.
 */
import { column, EVENT, field, form, PROFILE, section } from './formBuilder.ts'

export const athleteProfile = form(PROFILE, 201, 'Athlete Profile', { category: 'Profile', icon: 'Physiology' }, [
  section('About you', {}, [
    field('Personal Details', 'Born On', { properties: { 'personal-details-field': 'Date of Birth' } }),
    field('Positive Number', 'Height (cm)', { required: true, properties: { 'numeric-format': '0.0' } }),
    field('Single Selection', 'Dominant Hand', { options: ['Left', 'Right', 'Both'] }),
    field('Single Line Text', 'Nickname'),
    field('Date', 'Club Member Since'),
    field('Image', 'Passport Photo'),
  ]),
])

export const emergencyContacts = form(PROFILE, 202, 'Emergency Contacts', { category: 'Profile' }, [
  section('Whom we call', {}, [
    column('Single Line Text', 'Contact Name', { required: true, properties: { 'table-rows': '1' } }),
    column('Single Line Text', 'Relation'),
    column('Single Line Text', 'Telephone'),
  ]),
])

/**
 * Taken from the form itself, so the linked fields follow if its number changes. It has to stay
 * below athleteProfile, which must exist when this line runs.
 */
const ATHLETE_PROFILE = { formId: athleteProfile.schema.id }
/**
 * These ids are written by hand and must equal the numbers of the forms that hold the fields named
 * with them below.
 */
const WELLNESS = { formId: 101 }
const TRAINING = { formId: 102 }
const COMPETITION = { formId: 107 }

/**
 * The name must match the label in the other form, unit included: reads('Height (cm)') finds the
 * height, whatever the linked field is called here.
 */
const reads = (name: string) => ({ 'linkedvalue-fieldname': name })

/**
 * Body Mass Index mixes a field entered here with Known Height from the profile. That height is in
 * centimetres, so it is divided by 100 first: 80 kg and 200 cm give 80 / 2 ^ 2, or 20.0. The
 * options of Hand repeat those of Dominant Hand and have to change together with them.
 */
export const bodyMeasurements = form(
  EVENT,
  108,
  'Body Measurements',
  { category: 'Monitoring', icon: 'Physiology', properties: { 'auto-color': 'No' } },
  [
    section('Today', {}, [
      field('Positive Number', 'Weight (kg)', { required: true, properties: { 'numeric-format': '0.0' } }),
      field('Number', 'Weight on the Scale (kg)', {
        properties: { 'numeric-format': '0.0', 'bluetooth-device-bluetooth-input': 'rice-lake-healthweigh-kg' },
      }),
      field('Number', 'Max. Squat [kg]', { defaultsToLastKnownValue: true }),
      field('Age Calculation', 'Age'),
      field('Calculation', 'Body Mass Index', {
        properties: { equation: 'Weight (kg) / (Known Height / 100) ^ 2', 'numeric-format': '0.0' },
      }),
    ]),
    section('From your profile', {}, [
      field('Profile Linked Value', 'Known Height', { ...ATHLETE_PROFILE, properties: reads('Height (cm)') }),
      field('Profile Linked Text', 'Known As', { ...ATHLETE_PROFILE, properties: reads('Nickname') }),
      field('Profile Linked Option', 'Hand', {
        ...ATHLETE_PROFILE,
        options: ['Left', 'Right', 'Both'],
        properties: reads('Dominant Hand'),
      }),
      field('Profile Linked Date', 'In the Club Since', { ...ATHLETE_PROFILE, properties: reads('Club Member Since') }),
    ]),
    section('From your other entries', {}, [
      field('Linked Value', 'Last Wellness Score', { ...WELLNESS, properties: reads('Wellness Score') }),
      field('Linked Option', 'Last Readiness', {
        ...WELLNESS,
        options: ['Ready', 'Take care', 'Talk to your coach'],
        properties: reads('Readiness'),
      }),
      field('Linked Text', 'Last Session', { ...TRAINING, properties: reads('Session Type') }),
      field('Linked Time', 'Coach Came At', { ...TRAINING, properties: reads('Coach Arrived At') }),
      field('Linked Date', 'Last Competition', { ...COMPETITION, properties: reads('Competition Date') }),
    ]),
    section('Over time', {}, [
      field('History Calculation', 'Average Weight So Far', {
        properties: { equation: 'Weight (kg)', 'equation-aggregate': 'average', 'numeric-format': '0.0' },
      }),
      field('History Text Calculation', 'Last Remark', { properties: { equation: 'Remark' } }),
      field('Historical Date Calculation', 'Last Skinfold Test', { properties: { equation: 'Skinfold Test On' } }),
      field('Date', 'Skinfold Test On'),
      field('Single Line Text', 'Remark'),
    ]),
  ],
)
