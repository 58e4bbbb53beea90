/*
 * Decides for each type of calculated field how its value comes about. RULES leads from the type
 * to a maker, which reads the field's properties once and gives a Rule, or undefined when they
 * don't suffice. The rule names the fields that must be worked out first, and its value function
 * then runs on a Calculation. There, null empties the field, while undefined leaves it alone. Most
 * makers build on byFormula and change only what goes into the formula or what is done with its
 * value.
 */
import type { EarlierEntries } from './aggregateData.ts'
import { readCell, type Row, type Rows } from './cells.ts'
import { addDays, daysBetween, monthsBetween, yearsBetween } from './dates.ts'
import type { Field } from './fields.ts'
import { isNumeric, kindOf } from './fieldTypes.ts'
import { constant, type Expression, lastValueIn, valuesIn } from './formula/expression.ts'
import type { FormulaKind } from './formula/parseFormula.ts'
import { AGGREGATES, totalOf } from './formula/totals.ts'
import { birthdayOf, personalDetail, type Person } from './person.ts'
import type { Scope } from './scope.ts'
import { ClockTime, Duration, HOUR, MINUTE } from './times.ts'
import { Problem, sound, type Value } from './values.ts'

/** How a field's value comes about. */
export interface Rule {
  /** They are worked out before. */
  readonly fields: readonly Field[]
  /** Undefined leaves the field as it is. */
  readonly value: (calculation: Calculation) => Value | undefined
}

export interface Calculation {
  readonly scope: Scope
  /** The person's entries with this form as rows. Undefined while nobody knows them, as without a connection. */
  readonly history: Scope | undefined
  readonly rows: Rows
  readonly enteredOn: Date
  readonly person: Person
  /** Those of other forms; undefined like the history. */
  readonly earlier: EarlierEntries | undefined
}

interface FormParts {
  readonly fields: readonly Field[]
  readonly parse: (formula: string, kind?: FormulaKind) => Expression
}

type RuleMaker = (field: Field, form: FormParts) => Rule | undefined

const withoutFields = (value: Rule['value']): Rule => ({ fields: [], value })

/**
 * The name is looked up only when a value is worked out, so an unknown aggregate throws then and
 * not while the rule is made.
 */
const totalFor = (aggregate: string, values: Parameters<typeof totalOf>[1]) => {
  const total = AGGREGATES.get(aggregate)
  if (!total) throw new Problem(`"${aggregate}" is no aggregate`)
  return sound(totalOf(total, values))
}

/** What reads columns has many values. The field's aggregate makes them one. */
function valueOf(expression: Expression, scope: Scope, aggregate: string | null | undefined, usualAggregate: string) {
  // Within a row there is one value already. Elsewhere a formula is evaluated directly if no
  // aggregate is set and its byRow part has no rows to go through.
  if (scope.isRow || (!aggregate && !scope.rowsOf(expression.byRow))) return expression.evaluate(scope)
  const name = aggregate || usualAggregate
  return name === 'lastvalue' ? lastValueIn(scope, expression) : totalFor(name, valuesIn(scope, expression))
}

const formulaOf = (field: Field, equation: string, { parse }: FormParts) =>
  equation.trim() ? parse(equation, kindOf(field) === 'text' ? 'text' : 'value') : constant(null)

/** Without an aggregate, numbers add up. */
const byFormula: RuleMaker = (field, form) => {
  const { equation, 'equation-aggregate': aggregate } = field.properties
  // Without an equation there is no rule at all, and byBirthday and byTimeDifference then use
  // their own way. A blank one does make a rule, whose value is null.
  if (typeof equation !== 'string') return undefined
  const expression = formulaOf(field, equation, form)
  const usualAggregate = isNumeric(field) ? 'sum' : 'lastvalue'
  return {
    fields: expression.fields,
    value: ({ scope }) => valueOf(expression, scope, aggregate, usualAggregate),
  }
}

/** The formula gives the values of the total: "Sleep, Mood" or one column. */
const byTotal =
  (name: string): RuleMaker =>
  (field, form) => {
    const { equation } = field.properties
    // The equation becomes the values of a function, so the commas in "Sleep, Mood" separate them.
    // This parse runs only for an equation that isn't blank, since formulaOf checks that first.
    return byFormula(field, { ...form, parse: () => form.parse(`${name}(${equation})`) })
  }

/** To a formula about the past, each entry of the form is a row. What it reads of others like it, the newest one tells. */
const byHistory: RuleMaker = (field, form) => {
  const { equation, 'equation-aggregate': aggregate } = field.properties
  if (!equation) return undefined
  const expression = formulaOf(field, equation, form)
  // Such a formula reads results that already sum up the past, so the newest row is enough and no
  // total is made over the rows.
  const isOfNewest = !aggregate && expression.byRow.fields.some(isHistory)
  return {
    fields: expression.fields.filter(isHistory),
    value({ history }) {
      if (!history || !isOfNewest) return history && valueOf(expression, history, aggregate, 'lastvalue')
      // Without rows the formula is evaluated on the history itself.
      const [newest = history] = history.rowsOf(expression.byRow)?.slice(-1) ?? []
      return expression.evaluate(newest)
    },
  }
}

/** The newest value that another form has. */
const byLink =
  (kind: keyof EarlierEntries): RuleMaker =>
  (field) => {
    const name = field.properties['linkedvalue-fieldname']
    if (!name || field.formId === null) return undefined
    return withoutFields(({ earlier }) => {
      const entries = earlier?.[kind]?.[String(field.formId)]
      // Unknown entries leave the field as it is. Known ones without a value empty it, by the null
      // below.
      if (!entries) return undefined
      const cells = entries.flatMap((rows) => Object.values<Row>(rows).map((row) => readCell(field, row, name)))
      const values = cells.filter((value) => value !== null)
      // The last value that isn't empty counts, so the order of the entries decides which one is
      // the newest.
      return values[values.length - 1] ?? null
    })
  }

/** The app adds the linked entries' values as columns, the oldest entry first. */
const bySummary: RuleMaker = ({ properties }) =>
  withoutFields(({ rows }) => {
    const column = `Embedded.Event.${properties['relatedevent-fieldname']}`
    // Whole numbers lose their ending, 7.0 becoming 7 while 7.5 stays. Missing and empty cells
    // drop out.
    const texts = Object.values<Row>(rows).flatMap((row) => row[column]?.replace(/^(-?\d+)\.0$/, '$1') || [])
    return (properties['concatenate'] === 'True' ? texts.join('\n') : texts[texts.length - 1]) ?? null
  })

const byBirthday: RuleMaker = (field, form) => {
  const rule = byFormula(field, form) ?? withoutFields(({ person }) => birthdayOf(person))
  return {
    fields: rule.fields,
    value(calculation) {
      const value = rule.value(calculation)
      // A date becomes the age in years when the entry started, not today. Other values, such as a
      // number from the formula, pass unchanged.
      return value instanceof Date ? yearsBetween(value, calculation.scope.times.start) : value
    },
  }
}

const byPersonalDetail: RuleMaker = ({ properties }) =>
  withoutFields(({ person }) => personalDetail(person, properties['personal-details-field'] ?? ''))

/** A row of a table is entered when something stands in it. Once noted, the time stays. */
const byClock: RuleMaker = (field, { fields }) => {
  // Columns with a rule of their own are left out, so a calculated value alone doesn't make a row
  // count as entered.
  const columns = fields.filter(({ table, type }) => table === field.table && !RULES.has(type))
  return withoutFields(({ scope, enteredOn }) => {
    if (scope.read(field) !== null) return undefined
    if (field.table === null) return enteredOn
    return columns.some((column) => scope.read(column) !== null) ? new Date() : null
  })
}

/** Whether the field tells of the entries up to this one. */
export const isHistory = ({ type }: Pick<Field, 'type'>) => RULES.get(type) === byHistory

/**
 * Counts full units towards zero: 90 minutes are 1 hour, and -90 minutes are -1.
 */
const elapsed = (unit: number) => (from: Date, to: Date) => Math.trunc((to.getTime() - from.getTime()) / unit)

const UNITS: ReadonlyMap<string, (from: Date, to: Date) => number> = new Map([
  ['second', elapsed(1000)],
  ['minute', elapsed(MINUTE)],
  ['hour', elapsed(HOUR)],
  ['day', daysBetween],
  ['week', (from, to) => Math.trunc(daysBetween(from, to) / 7)],
  ['month', monthsBetween],
  ['year', yearsBetween],
])

/** Between the dates and times of the fields that the properties name; the entry's own stand in for those they don't. */
const byTimeDifference: RuleMaker = (field, form) => {
  const { properties } = field
  const named = (property: string) => form.fields.find(({ name }) => name === properties[property])
  const [dateFrom, timeFrom] = [named('date-from'), named('time-from')]
  const [dateTo, timeTo] = [named('date-to'), named('time-to')]
  // Accepts the plural and capitals, so Minutes finds minute. Without a unit, days are counted.
  const unit = (properties['time-display-units'] || 'day').toLowerCase().replace(/s$/, '')
  const count = UNITS.get(unit)
  if (!count) throw new Problem(`"${unit}" is no unit of time`)

  const formula = byFormula(field, form)
  if (formula) {
    return {
      fields: formula.fields,
      value(calculation) {
        const value = formula.value(calculation)
        const { start } = calculation.scope.times
        // A duration has no place in the calendar, but months and years need one, so it is laid
        // from the entry's start onwards.
        return value instanceof Duration ? count(start, new Date(start.getTime() + value.milliseconds)) : value
      },
    }
  }
  return {
    fields: [dateFrom, timeFrom, dateTo, timeTo].filter((needed) => needed !== undefined),
    value({ scope }) {
      const from = momentIn(scope, scope.times.start, dateFrom, timeFrom)
      // An end time without a date belongs to the day of the start. With the day of the finish, an
      // entry that runs past midnight would make 25 hours of 1:00 PM to 2:00 PM.
      const to = momentIn(scope, timeTo ? scope.times.start : scope.times.finish, dateTo, timeTo)
      if (!from || !to) return null
      // From evening to morning.
      const isOvernight = !dateFrom && !dateTo && to < from
      // With 10:30 PM and 6:45 AM on the same day the end comes first; one day more makes it 8
      // full hours.
      return count(from, isOvernight ? addDays(to, 1) : to)
    },
  }
}

function momentIn({ read }: Scope, entryTime: Date, dateField: Field | undefined, timeField: Field | undefined) {
  const date = dateField ? read(dateField) : entryTime
  const time = timeField ? read(timeField) : null
  // A named field that is empty gives no moment, rather than falling back on the entry's own time.
  if (!(date instanceof Date) || (timeField && !time)) return null
  if (!(time instanceof ClockTime)) return date
  // The whole time of day goes in as milliseconds, and Date carries them over: 81000000 becomes
  // 22:30. Added to midnight instead, they would be off on days when the clocks change.
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), 0, 0, 0, time.milliseconds)
}

/**
 * Stands below the makers because it needs their values at once, while byClock and isHistory read
 * it only when they are called.
 */
export const RULES: ReadonlyMap<string, RuleMaker> = new Map([
  ['Calculation', byFormula],
  ['Text Calculation', byFormula],
  ['Option Calculation', byFormula],
  ['Date Calculation', byFormula],
  ['Duration Calculation', byFormula],
  ['Time Calculation', byFormula],
  ['Table Calculation', byFormula],
  ['Table Text Calculation', byFormula],
  ['Table Option Calculation', byFormula],
  ['Table Date Calculation', byFormula],
  ['Average', byTotal('average')],
  ['Sum', byTotal('sum')],
  ['Minimum', byTotal('minimum')],
  ['Maximum', byTotal('maximum')],
  ['Age Calculation', byBirthday],
  ['Time Difference Calculation', byTimeDifference],
  ['Personal Details', byPersonalDetail],
  ['Entered On', byClock],
  ['Linked Value', byLink('events')],
  ['Linked Text', byLink('events')],
  ['Linked Option', byLink('events')],
  ['Linked Date', byLink('events')],
  ['Linked Time', byLink('events')],
  ['Profile Linked Value', byLink('profiles')],
  ['Profile Linked Text', byLink('profiles')],
  ['Profile Linked Option', byLink('profiles')],
  ['Profile Linked Date', byLink('profiles')],
  ['History Calculation', byHistory],
  ['History Text Calculation', byHistory],
  ['Historical Date Calculation', byHistory],
  ['Related Event Summary', bySummary],
])
