import type { Field } from './fields.ts'

/** How a value stands in an entry. */
export type Kind =
  | 'number'
  | 'wholeNumber'
  | 'duration'
  | 'date'
  | 'time'
  | 'choice'
  | 'choices'
  | 'areas'
  | 'record'
  | 'people'
  | 'text'

const KINDS: ReadonlyMap<string, Kind> = new Map(
  Object.entries<Kind>({
    Number: 'number',
    'Positive Number': 'number',
    Duration: 'duration',
    Calculation: 'number',
    'Duration Calculation': 'duration',
    'History Calculation': 'number',
    'Table Calculation': 'number',
    Average: 'number',
    Sum: 'number',
    Maximum: 'number',
    Minimum: 'number',
    'Linked Value': 'number',
    'Profile Linked Value': 'number',
    'Whole Number': 'wholeNumber',
    'Positive Whole Number': 'wholeNumber',
    'Time Difference Calculation': 'wholeNumber',
    'Age Calculation': 'wholeNumber',
    Date: 'date',
    'Entered On': 'date',
    'Date Calculation': 'date',
    'Table Date Calculation': 'date',
    'Historical Date Calculation': 'date',
    'Linked Date': 'date',
    'Profile Linked Date': 'date',
    Time: 'time',
    'Time Calculation': 'time',
    'Linked Time': 'time',
    Dropdown: 'choice',
    'Single Selection': 'choice',
    'True / False': 'choice',
    'Yes / No': 'choice',
    Tick: 'choice',
    'Search List': 'choice',
    Slider: 'choice',
    'Option Calculation': 'choice',
    'Table Option Calculation': 'choice',
    'Linked Option': 'choice',
    'Profile Linked Option': 'choice',
    'Multiple Selection': 'choices',
    'Body Area': 'areas',
    'Simple Body Area': 'areas',
    'Body Area Summary': 'areas',
    Database: 'record',
    'Single Athlete': 'record',
    'Multiple Athletes': 'people',
  }),
)

export const kindOf = ({ type }: Field): Kind => KINDS.get(type) ?? 'text'

const NUMERIC: ReadonlySet<Kind> = new Set(['number', 'wholeNumber', 'duration'])

export const isNumeric = (field: Field) => NUMERIC.has(kindOf(field))
