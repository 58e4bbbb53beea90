/*
 * Defines two event forms around competitions: one for a result, one for the health check before a
 * journey. The result form takes its venue from the database form in databases.ts, while the
 * travel form is built from conditions that compare an earlier answer with a fixed text. Both
 * depend on exact labels and option texts, in conditions and equations alike.
 */
import { venues } from './databases.ts'
import { EVENT, field, form, section, when } from './formBuilder.ts'

/**
 * City and Course carry the labels of columns in venues, and Course repeats its three options, so
 * both forms have to change together. The property 'date-override' names the field Competition
 * Date by its label. Time After the Start subtracts one duration from the other: 58.00 s less a
 * reaction of 0.70 s leaves 57.30 s.
 */
export const competitionResult = form(
  EVENT,
  107,
  'Competition Result',
  { category: 'Competition', icon: 'Speed', groupEntry: false, properties: { 'date-override': 'Competition Date' } },
  [
    section('Competition', {}, [
      field('Date', 'Competition Date', { required: true, properties: { 'date-default': 'Today' } }),
      // Choosing a record fills the fields that are named like its columns.
      field('Database', 'Venue', { properties: { 'database-form-actual-id': String(venues.schema.id) } }),
      field('Single Line Text', 'City'),
      field('Dropdown', 'Course', { options: ['25 m', '50 m', 'Open water'] }),
    ]),
    section('Result', {}, [
      field('Search List', 'Event', {
        required: true,
        options: [
          '50 m Freestyle',
          '100 m Freestyle',
          '200 m Medley',
          '800 m Run',
          '1500 m Run',
          'Shot Put',
          'Javelin',
        ],
      }),
      field('Duration', 'Reaction Time', { properties: { 'duration-format': 'ss.SS' } }),
      field('Duration', 'Swim or Run Time', { properties: { 'duration-format': 'mm:ss.SS' } }),
      field('Duration Calculation', 'Time After the Start', {
        properties: { equation: 'Swim or Run Time - Reaction Time', 'duration-format': 'mm:ss.SS' },
      }),
      field('Positive Whole Number', 'Place', {
        properties: { 'invalid-if': '0', 'invalid-if-message': 'The winner has place 1' },
      }),
      field('Text Calculation', 'Headline', { properties: { equation: 'Event + ": place " + Place' } }),
      field('External Video', 'Race Video', { defaultValue: 'races|final 2026.mp4|competition' }),
    ]),
    section('Team', {}, [field('Multiple Athletes', 'Relay Partners'), field('Single Athlete', 'Shares a Room With')]),
  ],
)

/**
 * Conditions can build on each other: choosing 'Sports equipment' under Luggage opens that
 * section, and a weight above 23 in it opens 'What is it?'. So 23 asks nothing more, 23.5 does,
 * and 45 is the maximum. Read as milliseconds, the 7200000 taken from Departure is two hours, so a
 * flight at 14:00 gives 12:00.
 */
export const travelCheck = form(
  EVENT,
  110,
  'Travel Health Check',
  { category: 'Competition', icon: 'Nutrition', instructions: 'One question leads to the next.' },
  [
    section('Journey', {}, [
      field('Yes / No', 'Do you travel by plane?', { required: true }),
      field('Time', 'Departure', { applicableWhen: when('Do you travel by plane?', 'Equal To', 'Yes') }),
      field('Time Calculation', 'Be at the Airport By', {
        applicableWhen: when('Do you travel by plane?', 'Equal To', 'Yes'),
        properties: { equation: 'Departure - 7200000' },
      }),
      field('Multiple Selection', 'Luggage', { options: ['Cabin bag', 'Suitcase', 'Sports equipment', 'Medical bag'] }),
    ]),
    section('Sports equipment', { applicableWhen: when('Luggage', 'Contains', 'Sports equipment') }, [
      field('Positive Number', 'Its Weight (kg)', { required: true, properties: { 'maximum-value': '45' } }),
      field('Paragraph Text', 'What is it?', { applicableWhen: when('Its Weight (kg)', 'Greater than', '23') }),
    ]),
    section('Health', {}, [
      field('Yes / No', 'Do you take medicine?', { required: true }),
      field('Single Line Text', 'Which medicine?', {
        required: true,
        applicableWhen: when('Do you take medicine?', 'Equal To', 'Yes'),
      }),
    ]),
  ],
)
