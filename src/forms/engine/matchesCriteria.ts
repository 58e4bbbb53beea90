/*
 * Decides whether a value meets a test with a named operator, and whether a rule made of such
 * tests holds for the values of a form. A rule looks up each value by its escaped field name and
 * passes it on with the operator, which picks the comparison from a table. Equality and size go by
 * number where both sides can be read as one.
 */
import { escapedName } from './escapedName'
import type { ApplicableWhen } from './FormDefinition'

/** The tests of rules, of save options and of report filters, as the server writes them. */
export const CriteriaOperator = {
  EQUAL_TO: 'Equal To',
  NOT_EQUAL_TO: 'Not Equal To',
  CONTAINS: 'Contains',
  GREATER_THAN: 'Greater than',
  GREATER_THAN_OR_EQUAL_TO: 'Greater than or equal to',
  LESS_THAN: 'Less than',
  LESS_THAN_OR_EQUAL_TO: 'Less than or equal to',
} as const

/**
 * Keeps out what Number would also accept, such as '0x10' or 'Infinity'. Forms like '10.', '.5'
 * and '1e1' pass.
 */
const DECIMAL = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?$/i

/** The empty text reads as 0, and a list as its only element. */
function toNumber(value: unknown): number {
  // An empty list reads as the empty text and so as 0; several elements have no number.
  if (Array.isArray(value)) return value.length > 1 ? Number.NaN : toNumber(value[0] ?? '')
  if (typeof value !== 'string') return Number(value)
  const text = value.trim()
  if (text === '') return 0
  return DECIMAL.test(text) ? Number(text) : Number.NaN
}

function areEqual(value: unknown, target: unknown) {
  const [number, targetNumber] = [toNumber(value), toNumber(target)]
  // Without numbers on both sides the comparison is strict, so 'Yes' and 'yes' differ. An empty
  // value takes this path too, or it would equal '0'.
  if (value === '' || Number.isNaN(number) || Number.isNaN(targetNumber)) return value === target
  return number === targetNumber
}

const lowerCased = (value: unknown) => String(value).toLowerCase()

/**
 * A text that isn't a number becomes NaN, for which all four comparisons are false. An empty value
 * has to be ruled out by itself, as it would count as 0 and be less than '10'.
 */
const byNumber = (holds: (value: number, target: number) => boolean) => (value: unknown, target: unknown) =>
  value !== '' && holds(toNumber(value), toNumber(target))

type Test = (value: unknown, target: unknown) => boolean

const TESTS: Readonly<Record<string, Test>> = {
  [CriteriaOperator.EQUAL_TO]: areEqual,
  [CriteriaOperator.NOT_EQUAL_TO]: (value, target) => !areEqual(value, target),
  [CriteriaOperator.CONTAINS]: (value, target) => lowerCased(value).includes(lowerCased(target)),
  [CriteriaOperator.GREATER_THAN]: byNumber((value, target) => value > target),
  [CriteriaOperator.GREATER_THAN_OR_EQUAL_TO]: byNumber((value, target) => value >= target),
  [CriteriaOperator.LESS_THAN]: byNumber((value, target) => value < target),
  [CriteriaOperator.LESS_THAN_OR_EQUAL_TO]: byNumber((value, target) => value <= target),
} satisfies Record<(typeof CriteriaOperator)[keyof typeof CriteriaOperator], Test>

/** No value meets no test, "Not Equal To" included. */
export function matchesCriteria(value: unknown, target: unknown, operator: string) {
  // Has to come before the lookup, since "Not Equal To" negates equality and would hold for a
  // missing value.
  if (value === undefined || value === null) return false
  return TESTS[operator]?.(value, target) ?? false
}

/** Whether a rule holds for what the form holds now. A rule that asks nothing holds. */
export function conditionalFilter(
  values: Readonly<Record<string, unknown>>,
  rule: Pick<ApplicableWhen, 'filters' | 'matchAll'> | null,
) {
  // Needed for rules that ask for any filter: some() is false for an empty list.
  if (!rule?.filters?.length) return true
  const { filters, matchAll } = rule
  // A filter whose name or operator isn't text counts as not met, so it fails a rule that asks for
  // all.
  const holds = ({ fieldName, operator, value }: ApplicableWhen['filters'][number]) =>
    typeof fieldName === 'string' &&
    typeof operator === 'string' &&
    matchesCriteria(values[escapedName(fieldName)], value, operator)
  return matchAll ? filters.every(holds) : filters.some(holds)
}
