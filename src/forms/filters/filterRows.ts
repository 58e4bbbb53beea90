import { FormType, readText } from '@/api'
import type { DropdownOption, IconName } from '@/components'
import { CriteriaOperator, FIXED_OPTIONS, FormItemCategory, formItemTypeCategory, getMiddayUnix } from '@/forms/engine'
import type { TranslationKey, Translate } from '@/i18n'

type Operator = (typeof CriteriaOperator)[keyof typeof CriteriaOperator]

/** A field as filters see it: what it can be compared with, and how. */
export interface FormFilterItem {
  name: string
  formItemType: string
  category?: number | undefined
  options?: readonly DropdownOption<string>[] | undefined
  icon: IconName
  operatorOptions: readonly DropdownOption<string>[]
  /** At first the first of them. */
  operator: string
  /** The day of a date's `value`. */
  date?: Date | undefined
  /** Of a date the milliseconds of its noon, as a number or as text. */
  value: string | number
  /** Of the database whose records the field holds. */
  databaseId?: string | undefined
  /** The field is a column of new reports. */
  tableDefault?: boolean | undefined
}

/** One filter. Once its field is chosen it carries all that is known of that. */
export type ReportFilter = Partial<Omit<FormFilterItem, 'databaseId'>> & {
  id: number
  formId: number
  formType: FormType
  fieldName: string
  operator: string
  value: string | number
  databaseId?: string | number | undefined
}

export interface FilterableField {
  name: string
  formItemType: string
  options?: readonly string[] | null | undefined
  properties?: Readonly<Record<string, unknown>> | null | undefined
}

const OPERATORS: Readonly<Record<Operator, { label: TranslationKey; icon: IconName }>> = {
  'Equal To': { label: 'screens.create-report.equal-to', icon: 'code-equal' },
  'Not Equal To': { label: 'screens.create-report.not-equal-to', icon: 'code-not-equal' },
  'Greater than': { label: 'screens.create-report.greater-than', icon: 'code-greater-than' },
  'Greater than or equal to': {
    label: 'screens.create-report.greater-than-or-equal',
    icon: 'code-greater-than-or-equal',
  },
  'Less than': { label: 'screens.create-report.less-than', icon: 'code-less-than' },
  'Less than or equal to': { label: 'screens.create-report.less-than-or-equal', icon: 'code-less-than-or-equal' },
  Contains: { label: 'screens.create-report.contains', icon: 'code-braces-box' },
}

const EQUALITY = [CriteriaOperator.EQUAL_TO, CriteriaOperator.NOT_EQUAL_TO] as const
const ORDER = [
  CriteriaOperator.GREATER_THAN,
  CriteriaOperator.GREATER_THAN_OR_EQUAL_TO,
  CriteriaOperator.LESS_THAN,
  CriteriaOperator.LESS_THAN_OR_EQUAL_TO,
] as const

interface Comparison {
  icon: IconName
  operators: readonly Operator[]
}

const NUMBERS: Comparison = { icon: 'numeric', operators: [...EQUALITY, ...ORDER] }
const CHOICES: Comparison = { icon: 'format-list-numbered', operators: EQUALITY }
const ANYTHING: Comparison = { icon: 'help', operators: EQUALITY }

/** The first operator is the one that a new filter has. */
const COMPARISONS: Readonly<Record<number, Comparison>> = {
  [FormItemCategory.DATE]: { icon: 'calendar', operators: [...ORDER, CriteriaOperator.EQUAL_TO] },
  [FormItemCategory.REFERENCE]: CHOICES,
  [FormItemCategory.OPTION]: CHOICES,
  [FormItemCategory.INTEGER]: NUMBERS,
  [FormItemCategory.REAL]: NUMBERS,
  [FormItemCategory.TIME]: NUMBERS,
  [FormItemCategory.CHARACTER]: {
    icon: 'alphabetical-variant',
    operators: [CriteriaOperator.CONTAINS, ...EQUALITY],
  },
  [FormItemCategory.NAME_ID]: { icon: 'alphabetical-variant', operators: EQUALITY },
}

export function getFormItem(
  { name, formItemType, options, properties }: FilterableField,
  t: Translate,
): FormFilterItem {
  const category = formItemTypeCategory(formItemType)
  const { icon, operators } = COMPARISONS[category] ?? ANYTHING
  const choices = FIXED_OPTIONS[formItemType] ?? options
  const noon = category === FormItemCategory.DATE ? Number(getMiddayUnix()) : undefined
  return {
    name,
    formItemType,
    category,
    options: category === FormItemCategory.OPTION ? choices?.map((value) => ({ value, label: value })) : undefined,
    icon,
    operatorOptions: operators.map((value) => ({
      value,
      label: t(OPERATORS[value].label),
      icon: OPERATORS[value].icon,
    })),
    operator: operators[0] ?? CriteriaOperator.EQUAL_TO,
    date: noon === undefined ? undefined : new Date(noon),
    value: noon ?? '',
    databaseId: readText(properties?.['database-form-actual-id']) ?? undefined,
    tableDefault: properties?.['show-in-tables-default'] !== 'False',
  }
}

export const newFilter = (formId: number): ReportFilter => ({
  formId,
  id: -1,
  formType: FormType.EVENT,
  fieldName: '',
  category: undefined,
  operator: '',
  value: '',
  databaseId: -1,
  options: undefined,
  formItemType: '',
})

/** Everything that a former field left goes with it. */
export const withField = (filter: ReportFilter, item: FormFilterItem): ReportFilter => ({
  ...filter,
  fieldName: item.name,
  ...item,
})

export const withDay = (filter: ReportFilter, day: Date): ReportFilter => {
  const noon = getMiddayUnix(day)
  return { ...filter, date: new Date(Number(noon)), value: noon }
}

const itemOf = (stored: unknown, items: readonly FormFilterItem[]) =>
  items.find(({ name }) => name === Object(stored).fieldName)

/** Those of the server's filters whose fields are none of these. */
export const filtersOfOthers = (stored: readonly unknown[], items: readonly FormFilterItem[]) =>
  stored.filter((filter) => !itemOf(filter, items))

/** Filters as the server keeps them, to be edited again. Those of other fields are left out. */
export function restoreFilters(
  stored: readonly unknown[],
  items: readonly FormFilterItem[],
  formId: number,
): ReportFilter[] {
  return stored.flatMap((value) => {
    const filter: Partial<Record<string, unknown>> = Object(value)
    const item = itemOf(value, items)
    if (!item) return []
    const target = readText(filter['value']) ?? ''
    return {
      ...newFilter(formId),
      ...filter,
      fieldName: item.name,
      // What belongs to the field may have changed since, and the language too.
      ...item,
      operator: readText(filter['operator']) ?? item.operator,
      value: target,
      date: item.date && new Date(Number(target)),
    }
  })
}

const isComplete = ({ fieldName, operator, value }: ReportFilter) => fieldName !== '' && operator !== '' && value !== ''

const without = (filter: ReportFilter, names: ReadonlySet<string>) =>
  Object.fromEntries(Object.entries(filter).filter(([name]) => !names.has(name)))

const INPUT_KEYS = new Set(['formItemType', 'category', 'options'])
const ITEM_KEYS = new Set([...INPUT_KEYS, 'name', 'date', 'operatorOptions', 'databaseId', 'tableDefault', 'icon'])

/** What changed reports and the search for linked entries send: the complete filters with almost all that they hold. */
export const filtersToSend = (filters: readonly ReportFilter[]) =>
  filters.filter(isComplete).map((filter) => without(filter, INPUT_KEYS))

/** What new reports are made of: the complete filters, and nothing of their fields but the names. */
export const bareFilters = (filters: readonly ReportFilter[]) =>
  filters.filter(isComplete).map((filter) => without(filter, ITEM_KEYS))
