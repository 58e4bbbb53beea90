/**
 * Every type of field that the server's forms use, by the text that names it there. A row says what a type is, and all
 * groups of types are worked out from the rows. The calculation engine reads this file, too, in the web view of any
 * phone: so it imports nothing, and uses nothing of the last years.
 */

export interface FieldType {
  holds: ValueKind
  /** What gives the value, where nobody enters it. */
  from?: ValueSource
  /** A number that can't be below 0. */
  isPositive?: boolean
}

/** What a value is: how entries hold it, what is checked and how it shows follow from it. */
export type ValueKind =
  | 'text'
  | 'number'
  | 'wholeNumber'
  /** In milliseconds. */
  | 'duration'
  | 'date'
  /** Of day. */
  | 'time'
  /** One of the field's options; `choices` holds any number of them. */
  | 'choice'
  | 'choices'
  /** An entry of a database. */
  | 'record'
  | 'person'
  | 'people'
  /** One file; `files` holds any number of them. */
  | 'file'
  | 'files'
  | 'image'
  | 'video'
  | 'signature'
  /** Of the body. */
  | 'areas'
  /** Areas with the code and the diagnosis of what is wrong there, in one of two codings. */
  | 'osicsInjuries'
  | 'osiicsInjuries'

export type ValueSource =
  | 'calculation'
  /** The newest entry of another form; `profile`, the person's profile. */
  | 'linkedEntry'
  | 'profile'
  /** The person's previous entry of the same form. */
  | 'previousEntry'
  /** What the entries that are linked in the form hold. */
  | 'summary'
  /** Who saves the entry. */
  | 'editor'

/** The types that the app shows. Each has an input in `FIELD_TYPE_COMPONENTS`. */
const SHOWN_TYPES = {
  'Single Line Text': { holds: 'text' },
  'Paragraph Text': { holds: 'text' },
  Number: { holds: 'number' },
  'Positive Number': { holds: 'number', isPositive: true },
  'Whole Number': { holds: 'wholeNumber' },
  'Positive Whole Number': { holds: 'wholeNumber', isPositive: true },
  Duration: { holds: 'duration' },
  Date: { holds: 'date' },
  Time: { holds: 'time' },

  'Single Selection': { holds: 'choice' },
  'True / False': { holds: 'choice' },
  'Yes / No': { holds: 'choice' },
  Tick: { holds: 'choice' },
  Dropdown: { holds: 'choice' },
  'Search List': { holds: 'choice' },
  Slider: { holds: 'choice' },
  'Multiple Selection': { holds: 'choices' },

  Database: { holds: 'record' },
  'Single Athlete': { holds: 'person' },
  'Multiple Athletes': { holds: 'people' },
  Document: { holds: 'file' },
  Documents: { holds: 'files' },
  Image: { holds: 'image' },
  'External Video': { holds: 'video' },
  'Wet Signature': { holds: 'signature' },
  'Body Area': { holds: 'areas' },
  'Simple Body Area': { holds: 'areas' },
  'Body Area Summary': { holds: 'areas' },
  'OSICS Injury Diagram': { holds: 'osicsInjuries' },
  'OSICS Diagram with Medical': { holds: 'osicsInjuries' },
  'OSICS Medical Diagram': { holds: 'osicsInjuries' },
  'OSICS Illness Diagram': { holds: 'osicsInjuries' },
  'OSIICS version 13 Diagram': { holds: 'osiicsInjuries' },

  Calculation: { holds: 'number', from: 'calculation' },
  'Text Calculation': { holds: 'text', from: 'calculation' },
  'Option Calculation': { holds: 'choice', from: 'calculation' },
  'Duration Calculation': { holds: 'duration', from: 'calculation' },
  'Date Calculation': { holds: 'date', from: 'calculation' },
  'Time Calculation': { holds: 'time', from: 'calculation' },
  'Time Difference Calculation': { holds: 'wholeNumber', from: 'calculation' },
  'Age Calculation': { holds: 'wholeNumber', from: 'calculation' },
  Average: { holds: 'number', from: 'calculation' },
  Sum: { holds: 'number', from: 'calculation' },
  Minimum: { holds: 'number', from: 'calculation' },
  Maximum: { holds: 'number', from: 'calculation' },
  'Table Calculation': { holds: 'number', from: 'calculation' },
  'Table Text Calculation': { holds: 'text', from: 'calculation' },
  'Table Option Calculation': { holds: 'choice', from: 'calculation' },
  'Table Date Calculation': { holds: 'date', from: 'calculation' },
  'Personal Details': { holds: 'text', from: 'calculation' },
  'Entered On': { holds: 'date', from: 'calculation' },
  'Entered By': { holds: 'text', from: 'editor' },
  'History Calculation': { holds: 'number', from: 'previousEntry' },
  'History Text Calculation': { holds: 'text', from: 'previousEntry' },
  'Historical Date Calculation': { holds: 'date', from: 'previousEntry' },
  'Linked Value': { holds: 'number', from: 'linkedEntry' },
  'Linked Text': { holds: 'text', from: 'linkedEntry' },
  'Linked Option': { holds: 'choice', from: 'linkedEntry' },
  'Linked Date': { holds: 'date', from: 'linkedEntry' },
  'Linked Time': { holds: 'time', from: 'linkedEntry' },
  'Profile Linked Value': { holds: 'number', from: 'profile' },
  'Profile Linked Text': { holds: 'text', from: 'profile' },
  'Profile Linked Option': { holds: 'choice', from: 'profile' },
  'Profile Linked Date': { holds: 'date', from: 'profile' },
  'Related Event Summary': { holds: 'text', from: 'summary' },
} as const satisfies Readonly<Record<string, FieldType>>

/** Fields of these are left out of a form. Reports know them, and entries keep their values. */
const OTHER_TYPES = {
  Password: { holds: 'text' },
  'Rich Text Editor': { holds: 'text' },
  Phone: { holds: 'text' },
  Address: { holds: 'text' },
  Name: { holds: 'text' },
  Website: { holds: 'text' },
  'Email Address': { holds: 'text' },
  'HTML Embed': { holds: 'text' },
  'Google Maps': { holds: 'text' },
  'Multiple Time Period': { holds: 'text' },
  'ICD 10': { holds: 'text' },
  'Video Analysis': { holds: 'text' },
  Rating: { holds: 'wholeNumber' },
  'Negative Number': { holds: 'number' },
  'Negative Whole Number': { holds: 'wholeNumber' },
  'Number Spinner': { holds: 'number' },
  'Editable Dropdown': { holds: 'choice' },
  'Single Selection Horizontal': { holds: 'choice' },
  'Predict Categorical': { holds: 'choice' },
  'Related Entity': { holds: 'record' },
  Coach: { holds: 'person' },
  File: { holds: 'file' },
  'Time Series Upload': { holds: 'file' },
  'HRM Time Series Upload': { holds: 'file' },
  'SRM Time Series Upload': { holds: 'file' },
  'Polar Heartrate Monitor': { holds: 'file' },
  'SRM Cycling Power Meter': { holds: 'file' },
  Video: { holds: 'video' },

  'Numeric Calculation': { holds: 'number', from: 'calculation' },
  Add: { holds: 'number', from: 'calculation' },
  Subtract: { holds: 'number', from: 'calculation' },
  Multiply: { holds: 'number', from: 'calculation' },
  Divide: { holds: 'number', from: 'calculation' },
  'Date Difference Calculation': { holds: 'wholeNumber', from: 'calculation' },
  'Date Duration': { holds: 'wholeNumber', from: 'calculation' },
  'Table Duration Calculation': { holds: 'duration', from: 'calculation' },
  'Overtraining Risk': { holds: 'number', from: 'calculation' },
  'Peak Performance Risk': { holds: 'number', from: 'calculation' },
  'Variation Score': { holds: 'number', from: 'calculation' },
  'Significant Change': { holds: 'number', from: 'calculation' },
  'Predict Number': { holds: 'number', from: 'calculation' },
  'Important Summary': { holds: 'text', from: 'summary' },
} as const satisfies Readonly<Record<string, FieldType>>

export const FormItemTypes = { ...SHOWN_TYPES, ...OTHER_TYPES }

export type FormFieldType = keyof typeof SHOWN_TYPES
export type FormItemType = keyof typeof FormItemTypes

const ROWS: ReadonlyMap<string, FieldType> = new Map(Object.entries<FieldType>(FormItemTypes))

/** Nothing for a text that names no type. */
export const fieldType = (formItemType: string | null | undefined) => ROWS.get(formItemType ?? '')

/** Nobody fills in such a field: its values come from elsewhere. */
export const isFilledByItself = (formItemType: string | null | undefined) => Boolean(fieldType(formItemType)?.from)

const SHOWN: ReadonlySet<unknown> = new Set(Object.keys(SHOWN_TYPES))

export const isFormFieldType = (formItemType: unknown): formItemType is FormFieldType => SHOWN.has(formItemType)

export const FormFieldTypes: readonly FormFieldType[] = Object.keys(SHOWN_TYPES).filter(isFormFieldType)

/** Also asked for fields without a type. */
const shownTypes = (applies: (row: FieldType) => boolean): readonly (string | undefined)[] =>
  FormFieldTypes.filter((type) => applies(FormItemTypes[type]))

/** The types whose values the calculation engine writes. */
export const CALCULATION_FIELD_TYPES = shownTypes(
  ({ from }) => from === 'calculation' || from === 'linkedEntry' || from === 'profile',
)

/** A new entry starts with the previous entry's value of these. */
export const HISTORICAL_CALCULATION_FIELD_TYPES = shownTypes(({ from }) => from === 'previousEntry')

/** The types that tell what the person's other entries hold. The server has to be asked for those. */
export const LOOKING_BACK_FIELD_TYPES = shownTypes(
  ({ from }) => from === 'previousEntry' || from === 'linkedEntry' || from === 'profile',
)

export const UPLOAD_FIELD_TYPES = shownTypes(({ holds }) => holds === 'file' || holds === 'files' || holds === 'image')
