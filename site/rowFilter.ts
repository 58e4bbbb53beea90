import { isRecord } from './arguments.ts'
import { RpcException } from './refusals.ts'

export type Row = Record<string, string | null>

const byNumber = (holds: (value: number, target: number) => boolean) => (value: string, target: string) =>
  value !== '' && holds(Number(value), Number(target))
const isEqual = (value: string, target: string) =>
  value === target || (value !== '' && target !== '' && Number(value) === Number(target))

const OPERATORS: Record<string, (value: string, target: string) => boolean> = {
  'Equal To': isEqual,
  'Not Equal To': (value, target) => !isEqual(value, target),
  Contains: (value, target) => value.toLowerCase().includes(target.toLowerCase()),
  'Greater than': byNumber((value, target) => value > target),
  'Greater than or equal to': byNumber((value, target) => value >= target),
  'Less than': byNumber((value, target) => value < target),
  'Less than or equal to': byNumber((value, target) => value <= target),
}

interface Filters {
  filters?: unknown
  matchAll?: unknown
}

/** Whether a row of an entry meets the filters of a report or a search, all of them or any. */
export const rowFilter = ({ filters, matchAll }: Filters = {}) => {
  const tests = (Array.isArray(filters) ? filters : []).filter(isRecord).map(({ fieldName, operator, value }) => {
    const holds = OPERATORS[String(operator)]
    if (!holds) throw new RpcException('IllegalArgumentException', `There is no operator "${String(operator)}"`)
    return (row: Row) => holds(row[String(fieldName)] ?? '', String(value))
  })
  if (tests.length === 0) return () => true
  return (row: Row) => (matchAll === false ? tests.some((test) => test(row)) : tests.every((test) => test(row)))
}
