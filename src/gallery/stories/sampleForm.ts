/*
 * Builds a form together with a user, a standard and starting values that fit it. Small helpers
 * turn short calls into the nested items of the schema, which are gathered into sections and then
 * into the form. The parts are tied together by text and number: values and rules are keyed by
 * field names, and the standard carries the form's id. Renaming a field therefore means renaming
 * its key in the values and rules too.
 */
import type { FormSchema } from '@/api'
import { escapedName, type EventValues } from '@/forms/engine'

import { lorem } from '../lorem'

/** A form with most types of fields, as a server defines it. */

type Details = Readonly<Record<string, unknown>>

/**
 * The details are spread last and lie beside the name, so a detail called `name` or `type` would
 * replace the one set here.
 */
const field = (formItemType: string, name: string, details: Details = {}) => ({
  value: { name, formItemType, type: { type: 'FormItem' }, ...details },
})
const TABLE = { 'table-rows': '10', addRowText: 'Add Row', 'table-delete-rows': 'Yes' }
/**
 * Takes `properties` out of the details to merge them with the table's own; spread as they are,
 * they would replace these. "Date (Table)" thus ends up with its two date properties and the three
 * of TABLE. Object() turns missing properties into an empty object, and on a clash TABLE wins.
 */
const column = (formItemType: string, name: string, { properties, ...details }: Details = {}) =>
  field(formItemType, name, { multipleRecords: true, properties: { ...Object(properties), ...TABLE }, ...details })
/**
 * Brings a whole `properties` object, so a plain field that spreads it and also sets `properties`
 * would keep only the later one.
 */
const locked = { properties: { 'field-entry-restriction': 'Nobody' } }
const withText = { instructions: lorem(196) }
/**
 * Makes properties and not details, so the result belongs under `properties`.
 */
const slider = (display: string) => ({ 'slider-options-display': display, 'show-empty-slider-options': 'Show' })

const TEXT = 'Single Line Text'
const PARAGRAPH = 'Paragraph Text'
const HTML = `<p>${lorem(114)}</p>`

/**
 * Field names must stay unique across all sections, since the values are kept in one flat object.
 * In the first section a plain field stands between two runs of columns.
 */
const sections = [
  {
    name: 'Table Section',
    instructions: 'Testing tables testing tables',
    children: [
      column(TEXT, 'Text (Table)', withText),
      column('Number', 'Number (Table)', withText),
      column('Date', 'Date (Table)', {
        ...withText,
        properties: { 'date-format': 'dd-MM-yy', 'date-restrict-future': 'True' },
      }),
      field(TEXT, 'Hello Form Renderer'),
      column(TEXT, 'Name', withText),
      column('Number', 'Number of things'),
    ],
  },
  {
    name: 'Section',
    instructions: HTML,
    children: [
      field('Multiple Selection', 'Weather Conditions', {
        options: ['Perfect', 'Good', 'Average', 'Poor - Windy', 'Poor - Rain', 'Poor - Temperature'],
      }),
      field('Tick', 'Do you agree to the terms and conditions?', {
        options: ['No', 'Yes'],
        instructions: 'By agreeing to the terms and conditions you hereby sign over your soul.',
      }),
      field('Date', 'Date field 1', {
        instructions: '<p>Date Format: dd-MM-yy<br>Restrict Future Dates: true</p>',
        properties: { 'date-format': 'dd-MM-yy', 'date-restrict-future': 'True' },
      }),
      field('Date', 'Date field 2', {
        instructions: '<p>Date Format: dd/MM/yyyy<br>Date Default: Today</p>',
        properties: { 'date-format': 'dd/MM/yyyy', 'date-default': 'Today' },
      }),
      field('Time', 'Time Field'),
      field('Time', 'Time Field 2', { instructions: 'Default value' }),
    ],
  },
  {
    name: 'Section 2',
    instructions: HTML,
    children: [
      field(TEXT, 'Text field', { instructions: '<p>This is to test that field instructions are rendered</p>' }),
      field(TEXT, 'Required text field', { required: true }),
      field(PARAGRAPH, 'Paragraph field'),
      field('Single Selection', 'Reason', {
        options: ['Rest Day', 'Injured', 'Sick', 'Travelling', 'Fatigued', 'Other'],
      }),
      field('Body Area', 'Body Area', { properties: { 'maxiumumn-number-items': '5' } }),
    ],
  },
  {
    name: 'Section 3',
    children: [
      field('Duration', 'Duration', { properties: { 'duration-format': 'mm:ss.SSS' } }),
      field('Number', 'Number field', { required: true }),
      field(PARAGRAPH, 'Disabled paragraph field', locked),
      field('Slider', 'Wellness', {
        options: [
          'Horrible',
          'Disrupted',
          'Worse than normal',
          'Normal',
          'Better than normal',
          'Very Good',
          'Outstanding',
        ],
        properties: slider('First, middle, and last options'),
      }),
      field(TEXT, 'Performance Standards', { instructions: 'Yes / Maybe / No' }),
      field('Yes / No', 'Yes/No', {
        ...locked,
        instructions: "This is a very simple yes or no answer using the 'Yes / No' form type",
      }),
      field('Slider', 'Feeling good?', {
        instructions: 'With performance standards',
        options: ['No', 'Maybe', 'Yes'],
        properties: slider('First and last options'),
      }),
      field('Dropdown', 'Weather conditions?', { options: ['Perfect', 'Good', 'Average', 'Poor'] }),
      field('Wet Signature', 'Wet Signature'),
    ],
  },
  {
    name: 'Table Section 2',
    instructions: 'Testing tables testing tables',
    children: [column(TEXT, 'Exercise'), column('Number', 'Weight'), column('Yes / No', 'Accepted', locked)],
  },
]

/**
 * Shared by the form and the standard, so that the two cannot drift apart.
 */
export const SAMPLE_FORM_ID = 99_999

/**
 * The sections lie one level deeper than the form's own children, inside a single item without a
 * name.
 */
export const sampleForm: FormSchema = {
  id: SAMPLE_FORM_ID,
  name: 'Mock Sections Data',
  properties: { 'auto-color': 'Yes' },
  children: [{ children: sections }],
}

export const sampleUser = { id: 9999, username: 'gallery' }

/**
 * The keys of the map must match the answers letter by letter: "Maybe" gives #FAFF60. `as const`
 * keeps the key's type to that one word instead of any string.
 */
const rule = {
  key: 'categorical' as const,
  value: {
    defaultResult: '#60D272',
    categoryResultMap: { No: '#FF0000', Maybe: '#FAFF60', Yes: '#60D272' },
    upperLimResultPairs: null,
  },
}

/**
 * One rule serves a text field and a slider. Its keys are the plain field names, unlike those of
 * the values below, which are escaped.
 */
export const sampleStandard = {
  id: 1,
  description: 'Answers',
  formId: SAMPLE_FORM_ID,
  rules: { 'Performance Standards': rule, 'Feeling good?': rule },
}

/**
 * A list holds one column's cells from the top row down. Exercise, Weight and Accepted have seven
 * each and belong together by position: the fourth row has no exercise but a weight of 35. Empty
 * texts keep the later cells in their rows. The first table's columns differ in length, with two
 * texts but one date, which is the time at which this module was loaded.
 */
const values = {
  'Text field': 'Default value',
  'Paragraph field': lorem(183),
  'Number field': '123',
  'Disabled paragraph field': lorem(183),
  'Performance Standards': 'Maybe',
  'Yes/No': 'No',
  'Feeling good?': 'Yes',
  'Text (Table)': ['Testing', 'Test 123'],
  'Number (Table)': ['123', '456'],
  'Date (Table)': [String(Date.now())],
  'Time Field 2': '11:45 PM',
  Exercise: ['Pull ups', 'Chin lifts', 'Cartwheels', '', 'Karate kicks', 'Kickflips', 'N/A'],
  Weight: ['12', '24', '22', '35', '10', '', '25'],
  Accepted: ['Yes', 'No', 'No', 'Yes', 'Yes', 'No', 'Yes'],
}

/**
 * Only the names are changed; texts and lists pass through as they are. Escaping here lets the
 * names above read just as they do in the sections.
 */
export const sampleValues: EventValues = Object.fromEntries(
  Object.entries(values).map(([name, value]) => [escapedName(name), value]),
)
