import { type Filled, sound, toNumber, type Value } from '../values.ts'
import { add, divide, join, subtract } from './arithmetic.ts'
import { comparison, equality } from './compare.ts'

export interface Operator {
  /** Higher ones bind first. */
  readonly precedence: number
  readonly apply: (left: Value, right: Value) => Value
}

/** What is empty leaves the result empty. */
const ofFilled =
  (apply: (left: Filled, right: Filled) => Value) =>
  (left: Value, right: Value): Value =>
    left === null || right === null ? null : sound(apply(left, right))

const ofNumbers = (apply: (left: number, right: number) => number) =>
  ofFilled((left, right) => apply(toNumber(left), toNumber(right)))

export const POWER = 6
export const COMPARISON = 3

const equal: Operator = { precedence: COMPARISON, apply: equality(true) }
const unequal: Operator = { precedence: COMPARISON, apply: equality(false) }
const atMost: Operator = { precedence: COMPARISON, apply: comparison((order) => order <= 0) }
const atLeast: Operator = { precedence: COMPARISON, apply: comparison((order) => order >= 0) }

export const ADDITION: Operator = { precedence: 4, apply: ofFilled(add) }

export const OPERATORS: ReadonlyMap<string, Operator> = new Map(
  Object.entries<Operator>({
    '=': equal,
    '==': equal,
    '<>': unequal,
    '!=': unequal,
    '≠': unequal,
    '<': { precedence: COMPARISON, apply: comparison((order) => order < 0) },
    '<=': atMost,
    '≤': atMost,
    '>': { precedence: COMPARISON, apply: comparison((order) => order > 0) },
    '>=': atLeast,
    '≥': atLeast,
    '+': ADDITION,
    '-': { precedence: 4, apply: ofFilled(subtract) },
    '*': { precedence: 5, apply: ofNumbers((left, right) => left * right) },
    '/': { precedence: 5, apply: ofNumbers(divide) },
    '^': { precedence: POWER, apply: ofNumbers((left, right) => left ** right) },
  }),
)

/** In a text formula two texts stay texts, though both may be numbers: a shirt 1 and a size 2 make 12. */
export const ADDITION_OF_TEXTS: Operator = {
  precedence: 4,
  apply: ofFilled((left, right) => (typeof left === 'string' && typeof right === 'string' ? join : add)(left, right)),
}

/** What stands in quotes there is a text in any case: `"0" + Seconds` is 05. */
export const JOINING: Operator = { precedence: 4, apply: ofFilled(join) }
