import type { FieldValue } from './Event'
import { type FormItemType, HISTORICAL_CALCULATION_FIELD_TYPES, UPLOAD_FIELD_TYPES } from './FormItemTypes'
import { isFilled } from './values'

/** Sets of field types, tests of membership, and how a value of a type is written into an entry and read from it. */

interface TypedItem {
  getFormItemType(): string
}

export const REFERENCE_TYPE_MAPS = hashSet('Database', 'Related Entity')
export const INTEGER_TYPE_MAPS = hashSet(
  'Rating',
  'Positive Whole Number',
  'Whole Number',
  'Negative Whole Number',
  'Date Difference Calculation',
  'Time Difference Calculation',
  'Age Calculation',
  'Date Duration',
)
export const REAL_TYPE_MAPS = hashSet(
  'Positive Number',
  'Number',
  'Negative Number',
  'Number Spinner',
  'Duration',
  'Calculation',
  'Duration Calculation',
  'History Calculation',
  'Table Calculation',
  'Numeric Calculation',
  'Add',
  'Average',
  'Sum',
  'Subtract',
  'Multiply',
  'Divide',
  'Maximum',
  'Minimum',
  'Linked Value',
  'Profile Linked Value',
  'Overtraining Risk',
  'Peak Performance Risk',
  'Variation Score',
  'Significant Change',
  'Predict Number',
  'Table Duration Calculation',
)
export const CHARACTER_TYPE_MAPS = hashSet(
  'Password',
  'File',
  'Single Line Text',
  'Paragraph Text',
  'Rich Text Editor',
  'Multiple Selection',
  'Time',
  'Phone',
  'Address',
  'Name',
  'Website',
  'History Text Calculation',
  'Table Text Calculation',
  'Text Calculation',
  'Personal Details',
  'HTML Embed',
  'Email Address',
  'Google Maps',
  'Linked Text',
  'Profile Linked Text',
  'Related Event Summary',
  'Important Summary',
  'Document',
  'Time Series Upload',
  'HRM Time Series Upload',
  'SRM Time Series Upload',
  'Image',
  'Video',
  'External Video',
  'Video Analysis',
  'Polar Heartrate Monitor',
  'SRM Cycling Power Meter',
  'Multiple Time Period',
  'OSICS Injury Diagram',
  'OSICS Diagram with Medical',
  'OSICS Medical Diagram',
  'OSICS Illness Diagram',
  'Entered By',
  'ICD 10',
  'Wet Signature',
)
export const NAME_ID_TYPE_MAPS = hashSet('Coach', 'Single Athlete', 'Multiple Athletes')
export const DATE_TYPE_MAPS = hashSet(
  'Date',
  'Historical Date Calculation',
  'Table Date Calculation',
  'Linked Date',
  'Profile Linked Date',
  'Entered On',
  'Date Calculation',
)
export const TIME_TYPE_MAPS = hashSet('Linked Time', 'Time Calculation')
export const OPTION_TYPE_MAPS = hashSet(
  'Single Selection',
  'True / False',
  'Yes / No',
  'Tick',
  'Dropdown',
  'Search List',
  'Editable Dropdown',
  'Slider',
  'Single Selection Horizontal',
  'Table Option Calculation',
  'Option Calculation',
  'Body Area',
  'Simple Body Area',
  'Body Area Summary',
  'Predict Categorical',
)
export const CALCULATIONS = hashSet(
  'Calculation',
  'Duration Calculation',
  'History Calculation',
  'History Text Calculation',
  'Historical Date Calculation',
  'Table Calculation',
  'Table Text Calculation',
  'Table Option Calculation',
  'Table Date Calculation',
  'Option Calculation',
  'Text Calculation',
  'Personal Details',
  'Numeric Calculation',
  'Add',
  'Average',
  'Sum',
  'Date Difference Calculation',
  'Time Difference Calculation',
  'Age Calculation',
  'Subtract',
  'Multiply',
  'Divide',
  'Maximum',
  'Minimum',
  'Linked Value',
  'Profile Linked Value',
  'Linked Text',
  'Profile Linked Text',
  'Linked Date',
  'Linked Time',
  'Profile Linked Date',
  'Profile Linked Option',
  'Related Event Summary',
  'Important Summary',
  'Linked Option',
  'Overtraining Risk',
  'Peak Performance Risk',
  'Variation Score',
  'Significant Change',
  'Predict Number',
  'Entered By',
  'Entered On',
  'Date Duration',
  'Table Duration Calculation',
  'Date Calculation',
  'Time Calculation',
)
export const HISTORICAL_CALCULATION_TYPES: ReadonlySet<string> = new Set(HISTORICAL_CALCULATION_FIELD_TYPES)
export const FILE_TYPE = hashSet(
  'File',
  'Polar Heartrate Monitor',
  'HRM Time Series Upload',
  'SRM Time Series Upload',
  'SRM Cycling Power Meter',
  'Image',
  'Video',
  'Document',
  'Time Series Upload',
  'External Video',
)
export const VIDEO_TYPE = hashSet('Video', 'External Video')
export const BODY_DIAGRAMS = hashSet('Body Area', 'Body Area Summary', 'Simple Body Area')
export const OSICS_DIAGRAMS = hashSet(
  'OSICS Illness Diagram',
  'OSICS Injury Diagram',
  'OSICS Diagram with Medical',
  'OSICS Medical Diagram',
)

const NUMBERS = hashSet('Number', 'Positive Number', 'Whole Number', 'Positive Whole Number')

export const isOsics = typeIn(OSICS_DIAGRAMS)
export const isNumeric = typeIn(INTEGER_TYPE_MAPS, REAL_TYPE_MAPS)
export const isCategorical = typeIn(OPTION_TYPE_MAPS, REFERENCE_TYPE_MAPS)
export const isTableGrouping = isCategorical
export const isInteger = typeIn(INTEGER_TYPE_MAPS)
export const isOption = typeIn(OPTION_TYPE_MAPS)
export const typeIsOption = isOption
export const isReal = typeIn(REAL_TYPE_MAPS)
export const isString = typeIn(CHARACTER_TYPE_MAPS)
export const isDateField = typeIn(DATE_TYPE_MAPS)
export const supportsEventDate = typeIn(hashSet('Date Difference Calculation', 'Date Calculation', 'Age Calculation'))
export const supportsEventTime = typeIn(hashSet('Date Difference Calculation', 'Date Calculation'))

export const isCalculation = itemIn(CALCULATIONS)
export const isFile = itemIn(FILE_TYPE)
export const isVideo = itemIn(VIDEO_TYPE)
export const isDate = itemIn(DATE_TYPE_MAPS)
export const isBodyDiagram = itemIn(BODY_DIAGRAMS, OSICS_DIAGRAMS)
export const isNameId = itemIn(NAME_ID_TYPE_MAPS)
export const isHistoricalCalculation = itemIn(HISTORICAL_CALCULATION_TYPES)
export const isLinkedEvent = itemIn(
  hashSet('Linked Text', 'Linked Value', 'Linked Option', 'Linked Date', 'Linked Time'),
)
export const isLinkedProfile = itemIn(
  hashSet('Profile Linked Value', 'Profile Linked Text', 'Profile Linked Option', 'Profile Linked Date'),
)
export const isDiagram = itemIn(OSICS_DIAGRAMS)
export const isDuration = itemIn(hashSet('Duration', 'Duration Calculation', 'Table Duration Calculation'))

/** What the validation of a field depends on. */
export function formItemTypeProperties(type = '') {
  const isSingleFileUploadField = type === 'Document' || type === 'Image'
  return {
    isNumber: NUMBERS.has(type),
    isPositiveNumber: type.startsWith('Positive') && NUMBERS.has(type),
    isWholeNumber: type.endsWith('Whole Number') && NUMBERS.has(type),
    isBodyAreaField: BODY_DIAGRAMS.has(type),
    isOSICSField: OSICS_DIAGRAMS.has(type),
    isFileUploadField: UPLOAD_FIELD_TYPES.includes(type),
    isSingleFileUploadField,
  }
}

export type FormItemTypeProperties = ReturnType<typeof formItemTypeProperties>

export function hashSet(...types: FormItemType[]): ReadonlySet<string> {
  return new Set(types)
}

function typeIn(...sets: ReadonlySet<string>[]) {
  return (type: string) => sets.some((set) => set.has(type))
}

function itemIn(...sets: ReadonlySet<string>[]) {
  const isOneOf = typeIn(...sets)
  return (item?: TypedItem | null) => isOneOf(item?.getFormItemType() ?? '')
}

/** How a value is written into an entry, for the fields of a type. */
export function getModelToJSONConvertorForType(type: string): (value: FieldValue | undefined) => string | null {
  if (isInteger(type)) return (value) => (isFilled(value) ? String(Math.round(Number(value))) : '')
  if (isReal(type)) return (value) => (isFilled(value) ? withDecimals(String(value)) : '')
  return (value) => (value === undefined || value === null ? null : String(value))
}

/** How a value of an entry is read, for the fields of a type. */
export function getJSONToModelConvertorForType(type: string): (value: FieldValue | undefined) => FieldValue {
  if (isInteger(type)) return (value) => (value === undefined ? null : Number.parseInt(String(value), 10))
  if (isReal(type)) return (value) => (value === undefined ? null : Number.parseFloat(String(value)))
  return (value) => value ?? null
}

/** Drops values that aren't among a field's options. An aggregate of texts is no option and passes. */
export function coalesceInvalidOptionToNullForFunc<Result>(
  convertor: (value: FieldValue | undefined) => Result,
  options: readonly FieldValue[],
  aggregate: string | null | undefined,
) {
  return (value: FieldValue = null) =>
    convertor(aggregate === 'whitespacetextsummarise' || options.includes(value) ? value : null)
}

/** Whatever mark people type, the server reads a point. */
function withDecimals(number: string) {
  const decimal = number.replace(/^(-?\d*)[,|](\d*)$/, '$1.$2')
  return /[.e]/.test(decimal) ? decimal : `${decimal}.0`
}
