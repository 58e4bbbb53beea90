/*
 * Turns the text of a formula into one Expression, in which fields are read from a scope and
 * operators are applied to their values. The parser moves a single position through the text:
 * expression reads operands and the operators between them, while operand reads one value and
 * calls expression again for what stands in brackets or in a function. Precedence decides where
 * each of these calls stops. What cannot be read throws a Problem, so a caller gets a whole
 * expression or none.
 */
import type { Field } from '../fields.ts'
import { Problem, toNumber } from '../values.ts'
import { and, CALLS, not, or } from './calls.ts'
import { combine, constant, type Expression, reading } from './expression.ts'
import { ADDITION, ADDITION_OF_TEXTS, COMPARISON, JOINING, type Operator, OPERATORS, POWER } from './operators.ts'
import { inPlainSigns } from './signs.ts'

type FieldName = readonly [name: string, field: Field]

export type FormulaKind = 'text' | 'value'

/** Fields stand in formulas as people named them, with blanks and brackets: the longest name that fits counts. */
export function formulaParser(fields: readonly Field[]) {
  const names: FieldName[] = fields.map((field) => [inPlainSigns(field.name.trim()), field])
  // oxlint-disable-next-line unicorn/no-array-sort -- older web views know no other way, and the list is our own
  names.sort(([first], [second]) => second.length - first.length)
  return (formula: string, kind: FormulaKind = 'value') => new FormulaParser(formula, names, kind).parse()
}

/** They bind last. */
const CONJUNCTIONS = new Map([
  ['or', { precedence: 1, join: or }],
  ['and', { precedence: 2, join: and }],
])

const LETTER = /[\p{L}\p{N}_]/u

const NUMBER = /(\d+(?:\.\d+)?|\.\d+)(?![\p{L}\p{N}_])/uy
const NUMBER_WITH_COMMA = /(\d+(?:[.,]\d+)?|[.,]\d+)(?![\p{L}\p{N}_])/uy

class FormulaParser {
  private position = 0
  private readonly original: string
  /** With a position for each in the original. */
  private readonly formula: string
  private readonly names: readonly FieldName[]
  private readonly kind: FormulaKind
  /** Between the values of a function. Elsewhere, and beside ";", people write 7,5. */
  private isCommaSeparator = false
  /**
   * One semicolon outside quotes settles it for the whole formula: in "if(Minutes != 90; 1; 7,5)"
   * the comma is a decimal one, while without semicolons 7,5 within a function is two values.
   */
  private readonly hasSemicolons: boolean
  private readonly quotations = new Set<Expression>()

  constructor(formula: string, names: readonly FieldName[], kind: FormulaKind) {
    this.original = formula
    this.formula = inPlainSigns(formula)
    this.names = names
    this.kind = kind
    // An apostrophe within a name opens no text.
    this.hasSemicolons = this.formula.replace(/"[^"]*"|(?:^|[^\p{L}\p{N}])'[^']*'/gu, '').includes(';')
  }

  parse() {
    const expression = this.expression(0)
    // "Minutes Minutes" stops after the first name, and the word that remains makes it fail.
    return this.rest() ? this.fail() : expression
  }

  private expression(precedence: number): Expression {
    let left = this.operand()
    let isCompared = false
    for (;;) {
      // An operator that binds too loosely for this call belongs to a caller, so the position goes
      // back to before it.
      const start = this.position
      const symbol = this.take(/\s*([<>!=]=|<>|[-+*/^=<>≤≥≠]|(?:and|or)(?![\p{L}\p{N}_]))/iuy)?.toLowerCase() ?? ''
      const operator = OPERATORS.get(symbol) ?? CONJUNCTIONS.get(symbol)
      if (!operator || operator.precedence < precedence) {
        this.position = start
        return left
      }
      const isComparison = operator.precedence === COMPARISON
      if (isComparison && isCompared) throw new Problem('it compares twice in a row: 7 < Sleep and Sleep < 9 is meant')
      isCompared = isComparison
      const first = left
      // One step higher makes equal operators group from the left: in 10 - 4 - 3 this call reads 4
      // alone, left becomes 6, and the next round takes 3 away. With the same precedence it would
      // be 10 - (4 - 3), which is 9.
      const second = this.expression(operator.precedence + 1)
      left =
        'join' in operator
          ? operator.join([first, second])
          : operation(symbol === '+' ? this.additionOf(first, second) : operator, first, second)
    }
  }

  /**
   * Only a quotation itself forces joining, not a sum that contains one, since the set holds the
   * very expressions that quotation() made.
   */
  private additionOf(left: Expression, right: Expression) {
    if (this.kind !== 'text') return ADDITION
    return this.quotations.has(left) || this.quotations.has(right) ? JOINING : ADDITION_OF_TEXTS
  }

  private operand(): Expression {
    this.take(/\s+/y)
    // The names are sorted by length, so the first one that stands here is the longest. Without
    // one the name is empty, and a known function wins below by its length.
    const [name, field] = this.names.find(([candidate]) => this.stands(candidate)) ?? ['']
    const called = /^([a-z]+)\s*\(/i.exec(this.formula.slice(this.position))
    const call = CALLS.get(called?.[1]?.toLowerCase() ?? '')
    // A field may be called "Sum".
    if (called?.[1] && call && called[1].length >= name.length) {
      this.position += called[0].length
      const values = this.callValues()
      if (values.length >= call.least && values.length <= call.most) return call.of(values)
      throw new Problem(`"${called[1]}" cannot do with ${values.length} values`)
    }
    if (field) {
      this.position += name.length
      return reading([field], (scope) => scope.read(field))
    }
    if (this.take(/(\()/y)) {
      const inside = this.expression(0)
      return this.take(/\s*(\))/y) ? inside : this.fail()
    }
    // The minus takes in a power before it applies, so -2 ^ 2 is -(2 ^ 2), or -4.
    if (this.take(/(-)/y)) return negative(this.expression(POWER))
    // Reads a whole comparison but stops before "and" and "or": "not (Minutes - 60) > 40" denies
    // the comparison, not the bracket.
    if (this.take(/(not)(?![\p{L}\p{N}_])/iuy)) return not(this.expression(COMPARISON))
    const number = this.take(this.isCommaSeparator ? NUMBER : NUMBER_WITH_COMMA)
    if (number) return constant(Number(number.replace(',', '.')))
    const start = this.position + 1
    if (this.take(/("[^"]*"|'[^']*')/y)) return this.quotation(this.original.slice(start, this.position - 1))
    const unknown = this.take(/([\p{L}_][\p{L}\p{N}_ ]*)/uy)
    if (unknown) throw new Problem(`"${unknown.trim()}" is neither a field nor a function`)
    return this.fail()
  }

  private quotation(text: string) {
    const expression = constant(text)
    this.quotations.add(expression)
    return expression
  }

  /** The values of a function, up to its closing bracket. One that is left out is empty. */
  private callValues() {
    const values: Expression[] = []
    const wasSeparator = this.isCommaSeparator
    this.isCommaSeparator = !this.hasSemicolons
    // Two separators in a row give an empty value, but one right before the closing bracket adds
    // none. At the end of the text expression() fails, so the loop cannot run on.
    while (!this.take(/\s*(\))/y)) {
      values.push(/^[,;)]/.test(this.rest()) ? constant(null) : this.expression(0))
      if (!this.take(/\s*([,;])/y) && !this.rest().startsWith(')')) this.fail()
    }
    this.isCommaSeparator = wasSeparator
    return values
  }

  /** Whether this name is next, and not the beginning of a longer word. */
  private stands(name: string) {
    const next = this.formula.charAt(this.position + name.length)
    return this.formula.startsWith(name, this.position) && !(LETTER.test(name.slice(-1)) && LETTER.test(next))
  }

  private rest() {
    return this.original.slice(this.position).trim()
  }

  /** Moves behind what fits here, and gives it. */
  private take(pattern: RegExp) {
    // NUMBER and NUMBER_WITH_COMMA are shared by all parsers and keep their lastIndex, so it is
    // set before each use. A pattern needs the y flag, or it would skip ahead, and a group, or the
    // result is undefined even though the position has moved.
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

const operation = ({ apply }: Operator, left: Expression, right: Expression) =>
  combine([left, right], (scope) => apply(left.evaluate(scope), right.evaluate(scope)))

const negative = (value: Expression) =>
  combine([value], (scope) => {
    const number = value.evaluate(scope)
    return number === null ? null : -toNumber(number)
  })
