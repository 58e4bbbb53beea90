import type { FieldValue } from './Event'
import { FormItemCategory, formItemTypeCategory } from './FormItemCategory'
import {
  type FieldType,
  fieldType,
  FormFieldTypes,
  FormItemTypes,
  type FormItemType,
  type ValueKind,
} from './FormItemTypes'
import { isFilled } from './values'

/** Groups of field types, worked out from their rows, and how a value of a type is written into an entry and read. */

interface TypedItem {
  getFormItemType(): string
}

const typesWhere = (applies: (type: string) => boolean): ReadonlySet<string> =>
  new Set(Object.keys(FormItemTypes).filter(applies))

const ofCategory = (category: number) => typesWhere((type) => formItemTypeCategory(type) === category)
const holding = (...kinds: readonly ValueKind[]) =>
  typesWhere((type) => kinds.some((kind) => kind === fieldType(type)?.holds))

const LINKED_EVENT = typesWhere((type) => fieldType(type)?.from === 'linkedEntry')
const LINKED_PROFILE = typesWhere((type) => fieldType(type)?.from === 'profile')

export const REFERENCE_TYPE_MAPS = ofCategory(FormItemCategory.REFERENCE)
export const INTEGER_TYPE_MAPS = ofCategory(FormItemCategory.INTEGER)
export const REAL_TYPE_MAPS = ofCategory(FormItemCategory.REAL)
export const CHARACTER_TYPE_MAPS = ofCategory(FormItemCategory.CHARACTER)
export const NAME_ID_TYPE_MAPS = ofCategory(FormItemCategory.NAME_ID)
export const DATE_TYPE_MAPS = ofCategory(FormItemCategory.DATE)
export const TIME_TYPE_MAPS = ofCategory(FormItemCategory.TIME)
/** Without linked options, which keep whatever text they were linked to. */
export const OPTION_TYPE_MAPS = typesWhere(
  (type) =>
    formItemTypeCategory(type) === FormItemCategory.OPTION && !LINKED_EVENT.has(type) && !LINKED_PROFILE.has(type),
)
export const CALCULATIONS = typesWhere((type) => fieldType(type)?.from !== undefined)
export const HISTORICAL_CALCULATION_TYPES = typesWhere((type) => fieldType(type)?.from === 'previousEntry')
export const FILE_TYPE = holding('file', 'image', 'video')
export const VIDEO_TYPE = holding('video')
export const BODY_DIAGRAMS = holding('areas')
export const OSICS_DIAGRAMS = holding('osicsInjuries')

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
export const isLinkedEvent = itemIn(LINKED_EVENT)
export const isLinkedProfile = itemIn(LINKED_PROFILE)
export const isDiagram = itemIn(OSICS_DIAGRAMS)
export const isDuration = itemIn(holding('duration'))

/** What the validation of a field depends on. */
export const formItemTypeProperties = (formItemType: string | undefined) =>
  PROPERTIES.get(formItemType) ?? NO_PROPERTIES

export type FormItemTypeProperties = ReturnType<typeof propertiesOf>

function propertiesOf({ holds, from, isPositive = false }: FieldType) {
  const isNumber = from === undefined && (holds === 'number' || holds === 'wholeNumber')
  const isSingleFileUploadField = holds === 'file' || holds === 'image'
  return {
    isNumber,
    isPositiveNumber: isNumber && isPositive,
    isWholeNumber: isNumber && holds === 'wholeNumber',
    isBodyAreaField: holds === 'areas',
    isOSICSField: holds === 'osicsInjuries',
    isFileUploadField: isSingleFileUploadField || holds === 'files',
    isSingleFileUploadField,
  }
}

const NO_PROPERTIES = propertiesOf({ holds: 'text' })
const PROPERTIES: ReadonlyMap<string | undefined, FormItemTypeProperties> = new Map(
  FormFieldTypes.map((type) => [type, propertiesOf(FormItemTypes[type])]),
)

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
  if (isInteger(type)) return (value) => (isFilled(value) ? wholeDigits(String(value)) : '')
  if (isReal(type)) return (value) => (isFilled(value) ? withDecimals(String(value)) : '')
  return (value) => (value === undefined || value === null ? null : String(value))
}

/** How a value of an entry is read, for the fields of a type. */
export function getJSONToModelConvertorForType(type: string): (value: FieldValue | undefined) => FieldValue {
  const isWhole = isInteger(type)
  if (isWhole || isReal(type)) return (value) => (value === undefined ? null : readNumber(String(value), isWhole))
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

/** In digits, however large: an exponent would be no whole number any more. */
function wholeDigits(text: string) {
  if (/^\s*[-+]?\d+\s*$/.test(text)) return BigInt(text).toString()
  const rounded = Math.round(Number(text))
  return Number.isFinite(rounded) ? BigInt(rounded).toString() : 'NaN'
}

/** The number that a text begins with. One that JavaScript would round, or write with an exponent, stays a text. */
function readNumber(text: string, isWhole: boolean) {
  const number = isWhole ? Number.parseInt(text, 10) : Number.parseFloat(text)
  const [written = ''] = /^[-+]?\d*\.?\d*(e[-+]?\d+)?/i.exec(text.trim()) ?? []
  const isExact = isWhole ? Number.isSafeInteger(number) : !String(number).includes('e')
  return isExact || Number.isNaN(number) || /e/i.test(written) ? number : written
}

/** Whatever mark people type, the server reads a point. */
function withDecimals(number: string) {
  const decimal = number.replace(/^(-?\d*)[,|](\d*)$/, '$1.$2')
  return /[.e]/.test(decimal) ? decimal : `${decimal}.0`
}
