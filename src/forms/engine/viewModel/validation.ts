import type { I18n, Translate } from '@/i18n'

import { createTranslatorFunction } from '../createTranslatorFunction'
import { escapedName } from '../escapedName'
import type { EventForm } from '../EventForm'
import type { Field } from '../Field'
import { type FormItemTypeProperties, formItemTypeProperties } from '../FormItemTypesUtil'
import { writeRows } from '../rowsValue'
import type { ValidationDataItem } from '../SimpleFormJSON'
import { visibleFieldNames } from '../shownFields'
import { rememberLast } from '../rememberLast'
import { isEmpty, isList } from '../values'

/**
 * Failing rows, counted from 1. A table's rows stand under its field's name, and so do the athletes of a group entry;
 * the rows of one athlete's table stand under the name and the athlete's position, as in "Load[0]".
 */
export type RowErrors = ReadonlyMap<string, readonly number[]>

export interface ValidatedForm {
  readonly selectedForm: Pick<EventForm, 'sections' | 'formFields' | 'validationData' | 'tables'>
  readonly params: { readonly isGroupEntry: boolean }
  readonly i18n: I18n
  setMultiRowsFieldError(rowErrors: RowErrors): void
}

export interface ValidationSchema {
  /** Errors by form key; the rows behind them go to the form. */
  validate: (values: Values) => Record<string, string>
}

type Values = Readonly<Record<string, unknown>>

interface CheckedField {
  item: ValidationDataItem
  field: Field | undefined
}

interface Check {
  applies: (item: ValidationDataItem, type: FormItemTypeProperties) => boolean
  passes: (value: unknown, item: ValidationDataItem) => boolean
  message: (t: Translate, item: ValidationDataItem) => string
}

/** A field's first check that fails gives its message. No value passes all: whether one is required comes after them. */
const CHECKS: readonly Check[] = [
  {
    applies: (_, type) => type.isNumber,
    passes: (value) => !value || isNumberText(value),
    message: (t, { name }) => t('models.form-screen-view.must-be-number', { fieldName: name }),
  },
  {
    applies: (_, type) => type.isPositiveNumber,
    passes: (value) => !value || leadingNumber(value) >= 0,
    message: (t, { name }) => t('models.form-screen-view.must-be-positive-number', { fieldName: name }),
  },
  {
    applies: (_, type) => type.isWholeNumber,
    passes: (value) => !value || Number.isInteger(Number(value)),
    message: (t, { name }) => t('models.form-screen-view.must-be-whole-number', { fieldName: name }),
  },
  {
    applies: ({ formItemType }) => formItemType === 'Duration',
    passes: (value) => !value || Number.isInteger(Number(value)),
    message: () => 'must only include characters 0-9',
  },
  {
    applies: (item) => Boolean(fileLimit(item)),
    passes: (value, item) => !value || (count('|', value) + 1) / 2 <= fileLimit(item),
    message: (t, item) => `${t('models.form-screen-view.max-files-exceeded')} (${fileLimit(item)})`,
  },
  {
    applies: ({ maxValue }) => isLimit(maxValue),
    passes: (value, { maxValue }) => !value || (isNumberText(value) && leadingNumber(value) <= Number(maxValue)),
    message: (t, { maxValue }) => t('models.form-screen-view.max-value', { value: maxValue }),
  },
  {
    applies: ({ minValue }) => isLimit(minValue),
    passes: (value, { minValue }) => !value || (isNumberText(value) && leadingNumber(value) >= Number(minValue)),
    message: (t, { minValue }) => t('models.form-screen-view.min-value', { value: minValue }),
  },
  {
    applies: ({ maxItems }, type) => (type.isBodyAreaField || type.isOSICSField) && Boolean(maxItems),
    passes: (value, { maxItems }) => !value || count('~~', value) < maxItems,
    message: (t, { maxItems }) =>
      maxItems === 1
        ? t('models.form-screen-view.max-body-area-exceeded')
        : t('models.form-screen-view.max-body-areas-exceeded', { maxItems }),
  },
  {
    applies: ({ invalidIf }) => Boolean(invalidIf),
    passes: (value, { invalidIf }) => value !== invalidIf,
    message: (_, { invalidIf, invalidIfMessage }) =>
      invalidIfMessage ? `- ${invalidIfMessage}` : `cannot be ${invalidIf}`,
  },
]

/** The checks of the fields that the values show, for the signed-in user. Only what has changed is checked again. */
export function validationSchemaOf(viewModel: ValidatedForm): ValidationSchema {
  const { selectedForm, params } = viewModel
  const byName = new Map(selectedForm.formFields.map((field) => [field.name, field]))
  const checked = selectedForm.validationData.map((item) => ({
    item,
    field: byName.get(item.name),
    keys: decidingKeys(selectedForm, item),
  }))
  const check = rememberLast((one: CheckedField, ...deciding: readonly unknown[]) => {
    const rowErrors = new Map<string, readonly number[]>()
    return { message: errorOf(viewModel, one, deciding, rowErrors), rowErrors }
  })
  return {
    validate(values) {
      const visible = visibleFieldNames(selectedForm.sections, { values, isGroupEntry: params.isGroupEntry })
      const allRowErrors = new Map<string, readonly number[]>()
      const errors: Record<string, string> = {}
      for (const one of checked) {
        const { name } = one.item
        if (!visible.has(name)) continue
        const { message, rowErrors } = check(one, ...one.keys.map((key) => values[key]))
        if (message) errors[escapedName(name)] = message
        for (const [column, rows] of rowErrors) allRowErrors.set(column, rows)
      }
      viewModel.setMultiRowsFieldError(allRowErrors)
      return errors
    },
  }
}

/** The form keys whose values a check reads: the field's own, then those of its table, which tell the rows in use. */
function decidingKeys({ tables }: Pick<EventForm, 'tables'>, { name, isTable, required }: ValidationDataItem) {
  const table =
    isTable && required ? tables.find(({ fields }) => fields.some((field) => field.name === name)) : undefined
  return [escapedName(name), ...(table?.fields ?? []).map(({ safeName }) => safeName)]
}

function errorOf(
  { i18n }: ValidatedForm,
  { item, field }: CheckedField,
  [value, ...columns]: readonly unknown[],
  rowErrors: Map<string, readonly number[]>,
) {
  const { t } = i18n
  const type = formItemTypeProperties(item.formItemType)
  const failed = CHECKS.find(
    (check) =>
      check.applies(item, type) && !validateField(value, (single) => check.passes(single, item), item.name, rowErrors),
  )
  // Of those who can do something about an empty field. What is calculated or linked may have no value yet.
  const isRequired = item.required && field?.isEnterable
  if (!failed && (!isRequired || isAnswered(item, value, columns, rowErrors))) return undefined
  // As the label over the field has it, in the reader's language.
  const name = field ? createTranslatorFunction(i18n)(field.translationKeys.name) : item.name
  return failed ? failed.message(t, { ...item, name }) : t('models.form-screen-view.is-required', { fieldName: name })
}

/** Tests a value, or each one of a table or group entry; there, those that fail are recorded. */
function validateField(
  value: unknown,
  test: (single: unknown) => boolean,
  name: string,
  rowErrors: Map<string, readonly number[]>,
): boolean {
  if (!isList(value)) return test(value)
  const failingRows: number[] = []
  let isValid = true
  for (const [index, element] of value.entries()) {
    const isAthletesTable = isList(element)
    const passes = isAthletesTable ? validateField(element, test, `${name}[${index}]`, rowErrors) : test(element)
    isValid &&= passes
    if (!passes && !isAthletesTable) failingRows.push(index + 1)
  }
  if (failingRows.length > 0) rowErrors.set(name, failingRows)
  return isValid
}

/** A group entry leaves athletes out by leaving their values empty, so there every field counts as answered. */
function isAnswered(
  { name, isTable }: ValidationDataItem,
  value: unknown,
  columns: readonly unknown[],
  rowErrors: Map<string, readonly number[]>,
) {
  if (!isTable) return !isMissing(value)
  if (!isList(value)) return true

  const isInUse = (row: number) => columns.some((cells) => isList(cells) && !isMissing(cells[row]))
  const missingRows = value.flatMap((cell, row) => (isMissing(cell) && isInUse(row) ? [row + 1] : []))
  if (missingRows.length > 0) rowErrors.set(name, missingRows)
  return missingRows.length === 0
}

/** The marker alone is what a body area or an injury field holds once its last entry has been taken out. */
function isMissing(value: unknown) {
  return isEmpty(value) || value === writeRows([])
}

const NUMBER = /^-?(?=.*\d)\d*[.,|]?\d*$/

const isNumberText = (value: unknown) => NUMBER.test(String(value))

/** "1,5" reads as 1. */
const leadingNumber = (value: unknown) => Number.parseFloat(String(value))

const isLimit = (limit: number | null) => limit !== null && !Number.isNaN(limit)

/** Nothing, 0 or NaN where there is no limit. */
function fileLimit({ formItemType, maxFilesCount }: ValidationDataItem) {
  const { isFileUploadField, isSingleFileUploadField } = formItemTypeProperties(formItemType)
  if (!isFileUploadField) return 0
  return isSingleFileUploadField ? 1 : maxFilesCount
}

const count = (part: string, value: unknown) => String(value).split(part).length - 1
