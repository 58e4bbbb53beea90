/*
 * Defines seven forms that share the category 'Health data' and allow no group entry. healthForm
 * sets what they have in common and puts the plural in both the summary and a property. Values
 * that occur once in an entry are made with field, texts or numbers; those that repeat are made
 * with column and form tables. The forms are built once, when the module loads, so importers share
 * the same objects.
 */
import { column, EVENT, field, type Form, form, type Section, section } from './formBuilder.ts'

/** The forms that the app fills with what a phone knows of its owner's health. */
const healthForm = (id: number, name: string, plural: string, sections: Section[]): Form =>
  form(
    EVENT,
    id,
    name,
    { plural, category: 'Health data', icon: 'Physiology', groupEntry: false, properties: { 'form-plural': plural } },
    sections,
  )

/** From midnight on. */
const clock = { properties: { 'duration-format': 'hh:mm' } }
/**
 * For lengths of time, which need seconds, unlike the times of day that use clock.
 */
const lasting = { properties: { 'duration-format': 'hh:mm:ss' } }

/**
 * Gives an array in the order of the names, to be spread among other fields or used as a whole
 * section.
 */
const texts = (names: readonly string[]) => names.map((name) => field('Single Line Text', name))
/**
 * Makes plain fields, not columns, so a table has to spell out the same format itself.
 */
const numbers = (names: readonly string[]) =>
  names.map((name) => field('Number', name, { properties: { 'numeric-format': '0.0' } }))

/** Widths of the zones in per cent of the highest heart rate. An athlete's own ones stay for the next time. */
const zonePercentages = [50, 60, 70, 80, 90].flatMap((lower, index) =>
  [
    { end: 'Lower', percentage: lower },
    { end: 'Upper', percentage: lower + 10 },
  ].map(({ end, percentage }) =>
    field('Positive Whole Number', `HR Zone ${index + 1} ${end} Percentage`, {
      defaultValue: String(percentage),
      defaultsToLastKnownValue: true,
    }),
  ),
)

/**
 * The five zone durations carry the same 'HR Zone 1' to 'HR Zone 5' prefixes as the percentages,
 * and these names are all that ties them together. Zone 1 runs from 50 to 60 and zone 5 from 90 to
 * 100, so the upper end of one zone is the lower end of the next. The athlete's highest rate is
 * kept for the next entry like the percentages, while that of the workout starts empty. Metadata
 * keys and values are neighbouring columns, so that one row holds one pair.
 */
const activity = healthForm(121, 'HealthKit Activity', 'Activities', [
  section('Activity', {}, [
    ...texts(['Activity Name']),
    field('Duration', 'Activity Start', clock),
    field('Duration', 'Activity End', clock),
    ...numbers(['Total Distance', 'Total Calories']),
    // A slider would say 1 before anybody has answered.
    field('Dropdown', 'RPE (1-10)', {
      instructions: 'How hard was it?',
      options: ['1', '2', '3', '4', '5', '6', '7', '8', '9', '10'],
    }),
    field('Paragraph Text', 'Comments'),
  ]),
  section('Heart rate', {}, [
    field('Positive Whole Number', 'Workout Max HR'),
    field('Positive Whole Number', 'Athlete Max HR', { defaultsToLastKnownValue: true }),
    ...[1, 2, 3, 4, 5].map((zone) => field('Duration', `HR Zone ${zone} Duration`, lasting)),
    ...zonePercentages,
  ]),
  section(
    'Where it comes from',
    {},
    texts(['Start UTC', 'End UTC', 'Data Source', 'Source name', 'Source ID', 'HealthKit UUID', 'HKAverageMETs']),
  ),
  section('Details', {}, [column('Single Line Text', 'Metadata Key'), column('Single Line Text', 'Metadata Value')]),
])

/**
 * There are no columns here, so one entry describes one sleep. 'Asleep' and 'Deep Sleep' are whole
 * numbers, not durations like the start and end.
 */
const sleep = healthForm(122, 'HealthKit Sleep Activity', 'Sleep', [
  section('Sleep', {}, [
    ...texts(['Sleep Type']),
    field('Duration', 'Sleep Start', clock),
    field('Duration', 'Sleep End', clock),
    field('Whole Number', 'Asleep'),
    field('Whole Number', 'Deep Sleep'),
    field('Positive Whole Number', 'Average HR'),
    ...texts(['Sleep Data Source', 'Sleep HKTimeZone', 'Sleep HKWasUserEntered', 'HealthKit UUID']),
  ]),
])

/**
 * The section consists of columns alone, so one entry can hold several sessions, a row for each.
 */
const mindfulness = healthForm(123, 'HealthKit Mindfulness Summary', 'Mindfulness', [
  section('Mindfulness', {}, [
    column('Duration', 'Mindfulness Start', clock),
    column('Duration', 'Mindfulness End', clock),
    column('Single Line Text', 'Mindfulness Source'),
  ]),
])

/**
 * Three sections make three separate tables, so each can have its own number of rows. In a single
 * section the consecutive columns would run together into one table.
 */
const menstruation = healthForm(124, 'HealthKit Menstruation Summary', 'Menstruation', [
  section('Menstruation', {}, [
    column('Duration', 'Menstruation Time', clock),
    column('Single Line Text', 'Menstruation Flow'),
    column('Single Line Text', 'Menstruation Source'),
    column('Whole Number', 'Menstruation HKWasUserEntered'),
    column('Whole Number', 'Menstruation Start of Cycle'),
  ]),
  section('Spotting', {}, [
    column('Duration', 'Spotting Time', clock),
    column('Single Line Text', 'Spotting Source'),
    column('Whole Number', 'Spotting HKWasUserEntered'),
  ]),
  section('Cervical mucus', {}, [
    column('Duration', 'CMQ Time', clock),
    column('Single Line Text', 'Cervical Mucus Quality'),
    column('Single Line Text', 'CMQ Source'),
    column('Whole Number', 'CMQ HKWasUserEntered'),
  ]),
])

/**
 * 'SA HKWasUserEntered' is text, whereas the fields of that kind in the menstruation form are
 * whole numbers; a value has to suit the form that it goes into.
 */
const sexualActivity = healthForm(125, 'HealthKit Sexual Activity Summary', 'Sexual activity', [
  section('Sexual activity', {}, [
    column('Duration', 'Sexual Activity Time', clock),
    column('Single Line Text', 'Sexual Activity Protection'),
    column('Single Line Text', 'Sexual Activity Source'),
    column('Single Line Text', 'SA HKWasUserEntered'),
  ]),
])

/**
 * The first section has one value of each kind for an entry, the second a row for each
 * measurement. Name and unit are cells of the row, so a new kind of measurement needs no new
 * field.
 */
const measurements = healthForm(126, 'HealthKit Measurements Summary', 'Measurements', [
  section('Over the day', {}, [
    ...numbers(['Steps', 'Active Energy Burned', 'Resting Energy Burned', 'Flights Climbed', 'Stand Hours']),
    field('Paragraph Text', 'Comments'),
  ]),
  section('Measurements', {}, [
    column('Single Line Text', 'Measurement'),
    column('Number', 'Measurement Value', { properties: { 'numeric-format': '0.0' } }),
    column('Single Line Text', 'Measurement Unit'),
    column('Single Line Text', 'Measurement Source'),
    column('Duration', 'Measurement Time', lasting),
    column('Duration', 'Measurement Start', clock),
    column('Duration', 'Measurement End', clock),
  ]),
])

/**
 * Two spreads in a section only continue the list: 7 and 5 names give 12 fields under 'Food and
 * drink', 7 and 6 give 13 under 'Vitamins'.
 */
const nutrition = healthForm(127, 'HealthKit Nutrition Summary', 'Nutrition', [
  section('Food and drink', {}, [
    ...numbers(['Dietary Energy', 'Protein', 'Carbohydrates', 'Dietary Sugar', 'Fiber', 'Water', 'Caffeine']),
    ...numbers(['Total Fat', 'Saturated Fat', 'Monounsaturated Fat', 'Polyunsaturated Fat', 'Dietary Cholesterol']),
  ]),
  section('Vitamins', {}, [
    ...numbers(['Vitamin A', 'Vitamin B6', 'Vitamin B12', 'Vitamin C', 'Vitamin D', 'Vitamin E', 'Vitamin K']),
    ...numbers(['Biotin', 'Pantothenic Acid', 'Thiamin', 'Riboflavin', 'Niacin', 'Folate']),
  ]),
  section(
    'Minerals',
    {},
    numbers(['Potassium', 'Magnesium', 'Calcium', 'Iron', 'Iodine', 'Phosphorus', 'Sodium', 'Chromium']),
  ),
])

/**
 * The forms aren't exported one by one, so a new one has to be added here to be seen outside. The
 * order follows the ids, 121 to 127.
 */
export const healthForms = [activity, sleep, mindfulness, menstruation, sexualActivity, measurements, nutrition]
