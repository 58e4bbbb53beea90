import type { FieldValue } from './Event'
import { FormItemCategory, formItemTypeCategory } from './FormItemCategory'
import { type FieldType, fieldType, FormFieldTypes, FormItemTypes } from './FormItemTypes'
import { isFilled } from './values'

/** What follows from a field's type: how its value is checked, written into an entry, and read. */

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

const hasCategory = (category: number) => (type: string) => formItemTypeCategory(type) === category

const isInteger = hasCategory(FormItemCategory.INTEGER)
const isReal = hasCategory(FormItemCategory.REAL)
export const isDateField = hasCategory(FormItemCategory.DATE)

/** Without linked options, which keep whatever text they were linked to. */
export function isOption(type: string) {
  const from = fieldType(type)?.from
  return formItemTypeCategory(type) === FormItemCategory.OPTION && from !== 'linkedEntry' && from !== 'profile'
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
