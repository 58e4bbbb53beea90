import type { Field } from '../fields'
import { Problem, toNumber } from '../values'
import { and, CALLS, not, or } from './calls'
import { combine, constant, type Expression, fieldValue } from './expression'
import { COMPARISON, OPERATORS, POWER } from './operators'

type FieldName = readonly [name: string, field: Field]

/** Fields stand in formulas as people named them, with blanks and brackets: the longest name that fits counts. */
export function formulaParser(fields: readonly Field[]) {
  const names: FieldName[] = fields.map((field) => [field.name.trim(), field])
  // oxlint-disable-next-line unicorn/no-array-sort -- older web views know no other way, and the list is our own
  names.sort(([first], [second]) => second.length - first.length)
  return (formula: string) => new FormulaParser(formula, names).parse()
}

/** They bind last. */
const CONJUNCTIONS = new Map([
  ['or', { precedence: 1, join: or }],
  ['and', { precedence: 2, join: and }],
])

const LETTER = /[\p{L}\p{N}_]/u

class FormulaParser {
  private position = 0
  private readonly formula: string
  private readonly names: readonly FieldName[]

  constructor(formula: string, names: readonly FieldName[]) {
    this.formula = formula
    this.names = names
  }

  parse() {
    const expression = this.expression(0)
    return this.rest() ? this.fail() : expression
  }

  private expression(precedence: number): Expression {
    let left = this.operand()
    for (;;) {
      const start = this.position
      const symbol = this.take(/\s*(<=|>=|<>|[-+*/^=<>]|(?:and|or)(?![\p{L}\p{N}_]))/iuy)?.toLowerCase() ?? ''
      const operator = OPERATORS.get(symbol) ?? CONJUNCTIONS.get(symbol)
      if (!operator || operator.precedence < precedence) {
        this.position = start
        return left
      }
      const first = left
      const second = this.expression(operator.precedence + 1)
      left =
        'join' in operator
          ? operator.join([first, second])
          : combine([first, second], (scope) => operator.apply(first.evaluate(scope), second.evaluate(scope)))
    }
  }

  private operand(): Expression {
    this.take(/\s+/y)
    const [name, field] = this.names.find(([candidate]) => this.stands(candidate)) ?? ['']
    const call = /^([a-z]+)\s*\(/i.exec(this.formula.slice(this.position))
    const callOf = CALLS.get(call?.[1]?.toLowerCase() ?? '')
    // A field may be called "Sum".
    if (call?.[1] && callOf && call[1].length >= name.length) {
      this.position += call[0].length
      return callOf(this.callValues())
    }
    if (field) {
      this.position += name.length
      return fieldValue(field)
    }
    if (this.take(/(\()/y)) {
      const inside = this.expression(0)
      return this.take(/\s*(\))/y) ? inside : this.fail()
    }
    if (this.take(/(-)/y)) return negative(this.expression(POWER))
    if (this.take(/(not)(?![\p{L}\p{N}_])/iuy)) return not([this.expression(COMPARISON)])
    const number = this.take(/(\d+(?:\.\d+)?|\.\d+)(?![\p{L}\p{N}_])/uy)
    if (number) return constant(Number(number))
    const text = this.take(/("[^"]*")/y)
    if (text) return constant(text.slice(1, -1))
    const unknown = this.take(/([\p{L}_][\p{L}\p{N}_ ]*)/uy)
    if (unknown) throw new Problem(`"${unknown.trim()}" is neither a field nor a function`)
    return this.fail()
  }

  /** The values of a function, up to its closing bracket. One that is left out is empty. */
  private callValues() {
    const values: Expression[] = []
    while (!this.take(/\s*(\))/y)) {
      values.push(/^[,)]/.test(this.rest()) ? constant(null) : this.expression(0))
      if (!this.take(/\s*(,)/y) && !this.rest().startsWith(')')) this.fail()
    }
    return values
  }

  /** Whether this name is next, and not the beginning of a longer word. */
  private stands(name: string) {
    const next = this.formula.charAt(this.position + name.length)
    return this.formula.startsWith(name, this.position) && !(LETTER.test(name.slice(-1)) && LETTER.test(next))
  }

  private rest() {
    return this.formula.slice(this.position).trim()
  }

  /** Moves behind what fits here, and gives it. */
  private take(pattern: RegExp) {
    pattern.lastIndex = this.position
    const found = pattern.exec(this.formula)
    if (found) this.position = pattern.lastIndex
    return found?.[1]
  }

  private fail(): never {
    const rest = this.rest()
    throw new Problem(rest ? `it cannot be read from "${rest}" on` : 'it ends too early')
  }
}

const negative = (value: Expression) =>
  combine([value], (scope) => {
    const number = value.evaluate(scope)
    return number === null ? null : -toNumber(number)
  })
