/*
 * Defines two event forms, one for a training session and one for strength work. Equations name
 * other fields, so values flow from what is typed to the calculated fields, and from those to
 * further ones. In the first form minutes and effort give a load that feeds the figures over time;
 * in the second, table columns feed the summaries below them. A renamed field must be renamed in
 * the equations too, and in the reports and standards that mention it.
 */
import { column, EVENT, field, form, section } from './formBuilder.ts'

/**
 * The format also decides the rounding when the server fills in history fields: the digits after
 * the dot are counted, so '0.00' keeps two decimals and '0' none.
 */
const overTime = (name: string, equation: string, format: string) =>
  field('History Calculation', name, { properties: { equation, 'numeric-format': format } })

/**
 * Sixty minutes at an RPE of 7 give a Training Load of 420; the allowed answers keep it between 1
 * and 6000. In Focus, the entries that end in a colon repeat the options of Session Type, so a new
 * type belongs in both lists. The ratio compares the last week with an average week of the last
 * four: 2000 against a 28-day sum of 6400 is 2000 / 1600 = 1.25. Strain builds on Weekly Load and
 * Monotony, which stand before it.
 */
export const trainingSession = form(
  EVENT,
  102,
  'Training Session',
  { category: 'Training', icon: 'Physical', properties: { 'save-and-enter-another': 'Yes' } },
  [
    section('Session', {}, [
      field('Dropdown', 'Session Type', {
        required: true,
        options: ['Pool', 'Gym', 'Track', 'Recovery'],
      }),
      // The offered focus depends on the type of session.
      field('Dropdown', 'Focus', {
        options: [
          'Pool:',
          'Technique',
          'Endurance',
          'Sprints',
          'Gym:',
          'Maximum strength',
          'Power',
          'Track:',
          'Intervals',
          'Endurance',
          'Recovery:',
          'Mobility',
          'Massage',
        ],
        properties: { 'conditional-option': 'Session Type' },
      }),
      field('Time', 'Coach Arrived At'),
      field('Positive Whole Number', 'Minutes', {
        required: true,
        properties: { 'minimum-value': '1', 'maximum-value': '600' },
      }),
      field('Slider', 'Session RPE (1-10)', {
        required: true,
        instructions: 'How hard was it? 1 is rest, 10 is the hardest session of your life.',
        options: ['1', '2', '3', '4', '5', '6', '7', '8', '9', '10'],
        properties: { 'slider-options-display': 'All', 'show-empty-slider-options': 'Hide' },
      }),
      field('Calculation', 'Training Load', {
        properties: { equation: 'Minutes * Session RPE (1-10)', 'numeric-format': '0' },
      }),
    ]),
    section('Your load', { instructions: 'Up to your last session. Saving adds this one.' }, [
      overTime('Weekly Load', 'sum(if(today() - start() < 7, Training Load, 0))', '0'),
      overTime('Acute to Chronic Ratio', 'Weekly Load / (sum(daily(Training Load, 28)) / 4)', '0.00'),
      overTime('Monotony', 'average(daily(Training Load, 7)) / stdev(daily(Training Load, 7))', '0.00'),
      overTime('Strain', 'Weekly Load * Monotony', '0'),
    ]),
  ],
)

/**
 * Volume belongs to a row: 3 sets of 5 reps at 80 kg make 1200. The summaries name a column as
 * their equation, so rows of 80 and 100 kg give an average of 90, a heaviest of 100 and a lightest
 * of 80. Relative Strength divides the heaviest by the body weight linked from form 101, so 100 kg
 * lifted at 80 kg is 1.25. That link goes by the field name 'Body Weight (kg)', which has to stay
 * the same in the wellness form.
 */
export const strengthSession = form(
  EVENT,
  103,
  'Strength Session',
  { category: 'Training', icon: 'Strength', properties: { 'save-and-close-text': 'Save my session' } },
  [
    section('Exercises', {}, [
      column('Dropdown', 'Exercise', {
        required: true,
        options: ['Back squat', 'Bench press', 'Deadlift', 'Pull-up', 'Shoulder press'],
        properties: { 'table-rows': '3', addRowText: 'Add an exercise' },
      }),
      column('Positive Whole Number', 'Sets', { required: true }),
      column('Positive Whole Number', 'Reps', { required: true }),
      column('Positive Number', 'Weight (kg)', { properties: { 'numeric-format': '0.0' } }),
      column('Table Calculation', 'Volume', { properties: { equation: 'Sets * Reps * Weight (kg)' } }),
      field('Sum', 'Total Volume', { properties: { equation: 'Volume' } }),
      field('Average', 'Average Weight', {
        properties: { equation: 'Weight (kg)', 'numeric-format': '0.0' },
      }),
      field('Maximum', 'Heaviest Weight', {
        properties: { equation: 'Weight (kg)', 'numeric-format': '0.0' },
      }),
      field('Minimum', 'Lightest Weight', {
        properties: { equation: 'Weight (kg)', 'numeric-format': '0.0' },
      }),
    ]),
    section(
      'Loads',
      { instructions: 'The weight of every set, a row for each exercise.' },
      ['Set 1 (kg)', 'Set 2 (kg)', 'Set 3 (kg)', 'Set 4 (kg)', 'Set 5 (kg)'].map((name) =>
        column('Positive Number', name, { properties: { 'table-rows': '3' } }),
      ),
    ),
    section('Compared', { instructions: 'With the body weight of your last wellness entry.' }, [
      field('Age Calculation', 'Age'),
      field('Linked Value', 'Last Body Weight (kg)', {
        formId: 101,
        properties: { 'linkedvalue-fieldname': 'Body Weight (kg)', 'numeric-format': '0.0' },
      }),
      field('Calculation', 'Relative Strength', {
        properties: { equation: 'Heaviest Weight / Last Body Weight (kg)', 'numeric-format': '0.00' },
      }),
    ]),
    section('Warm-up', {}, [
      column('Single Line Text', 'Warm-up Exercise', { properties: { 'table-rows': '1' } }),
      column('Duration', 'Warm-up Time', { properties: { 'duration-format': 'mm:ss' } }),
    ]),
  ],
)
