import type { EarlierEntries } from './aggregateData'
import type { Row, Rows } from './cells'
import { addDays, daysBetween, monthsBetween, yearsBetween } from './dates'
import type { Field } from './fields'
import { isNumeric } from './fieldTypes'
import { constant, type Expression, valuesIn } from './formula/expression'
import { AGGREGATES, totalOf } from './formula/totals'
import { birthdayOf, personalDetail, type Person } from './person'
import { filledCells, historyScope, type Scope } from './scope'
import { ClockTime, Problem, type Value } from './values'

/** How a field's value comes about. */
export interface Rule {
  /** They are worked out before. */
  readonly fields: readonly Field[]
  /** Undefined leaves the field as it is. */
  readonly value: (calculation: Calculation) => Value | undefined
}

export interface Calculation {
  readonly scope: Scope
  readonly rows: Rows
  readonly person: Person
  /** Undefined while nobody knows, as without a connection. */
  readonly earlier: EarlierEntries | undefined
}

interface FormParts {
  readonly id: string
  readonly fields: readonly Field[]
  readonly parse: (formula: string) => Expression
}

type RuleMaker = (field: Field, form: FormParts) => Rule | undefined

const withoutFields = (value: Rule['value']): Rule => ({ fields: [], value })

const totalFor = (aggregate: string, values: Parameters<typeof totalOf>[1]) => {
  const total = AGGREGATES.get(aggregate)
  if (!total) throw new Problem(`"${aggregate}" is no aggregate`)
  return totalOf(total, values)
}

/** What reads columns has many values. The field's aggregate makes them one; without it, numbers add up. */
const byFormula: RuleMaker = (field, { parse }) => {
  const { equation, 'equation-aggregate': aggregate } = field.properties
  if (typeof equation !== 'string') return undefined
  const expression = equation.trim() ? parse(equation) : constant(null)
  return {
    fields: expression.fields,
    value({ scope }) {
      const hasMany = scope.row === null && (aggregate || scope.rowCount(expression.rowFields) !== null)
      if (!hasMany) return expression.evaluate(scope)
      return totalFor(aggregate || (isNumeric(field) ? 'sum' : 'lastvalue'), valuesIn(scope, expression))
    },
  }
}

/** The formula gives the values of the total: "Sleep, Mood" or one column. */
const byTotal =
  (name: string): RuleMaker =>
  (field, form) => {
    const { equation } = field.properties
    return byFormula(field, { ...form, parse: () => form.parse(`${name}(${equation})`) })
  }

/** To a formula about the past, each earlier entry of the form is a row. */
const byHistory: RuleMaker = (field, { id, parse }) => {
  const { equation, 'equation-aggregate': aggregate } = field.properties
  if (!equation) return undefined
  const expression = parse(equation)
  return withoutFields(({ earlier, scope }) => {
    if (!earlier) return undefined
    const past = historyScope(earlier.events?.[id] ?? [], scope)
    return totalFor(aggregate || 'lastvalue', valuesIn(past, expression))
  })
}

/** The newest value that another form has. */
const byLink =
  (kind: keyof EarlierEntries): RuleMaker =>
  (field) => {
    const name = field.properties['linkedvalue-fieldname']
    if (!name || field.formId === null) return undefined
    return withoutFields(({ earlier }) => {
      if (!earlier) return undefined
      const entries = earlier[kind]?.[String(field.formId)] ?? []
      const values = entries.flatMap((rows) => filledCells(field, rows, name))
      return values[values.length - 1] ?? null
    })
  }

/** The app adds the linked entries' values as columns, the oldest entry first. */
const bySummary: RuleMaker = ({ properties }) =>
  withoutFields(({ rows }) => {
    const column = `Embedded.Event.${properties['relatedevent-fieldname']}`
    const texts = Object.values<Row>(rows).flatMap((row) => row[column]?.replace(/^(-?\d+)\.0$/, '$1') || [])
    return (properties['concatenate'] === 'True' ? texts.join('\n') : texts[texts.length - 1]) ?? null
  })

const byBirthday: RuleMaker = (field, form) => {
  const rule = byFormula(field, form) ?? withoutFields(({ person }) => birthdayOf(person))
  return {
    fields: rule.fields,
    value(calculation) {
      const value = rule.value(calculation)
      return value instanceof Date ? yearsBetween(value, calculation.scope.start) : value
    },
  }
}

const byPersonalDetail: RuleMaker = ({ properties }) =>
  withoutFields(({ person }) => personalDetail(person, properties['personal-details-field'] ?? ''))

/** A row of a table is entered when something stands in it. Once noted, the time stays. */
const byClock: RuleMaker = (field, { fields }) => {
  const columns = fields.filter(({ table, type }) => table === field.table && !RULES.has(type))
  return withoutFields(({ scope }) => {
    if (scope.read(field) !== null) return undefined
    if (field.table === null) return scope.enteredOn
    return columns.some((column) => scope.read(column) !== null) ? new Date() : null
  })
}

const elapsed = (unit: number) => (from: Date, to: Date) => Math.trunc((to.getTime() - from.getTime()) / unit)

const UNITS: ReadonlyMap<string, (from: Date, to: Date) => number> = new Map([
  ['second', elapsed(1000)],
  ['minute', elapsed(60_000)],
  ['hour', elapsed(3_600_000)],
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
  const unit = (properties['time-display-units'] || 'day').toLowerCase().replace(/s$/, '')

  return (
    byFormula(field, form) ?? {
      fields: [dateFrom, timeFrom, dateTo, timeTo].filter((needed) => needed !== undefined),
      value({ scope }) {
        const from = momentIn(scope, scope.start, dateFrom, timeFrom)
        const to = momentIn(scope, scope.finish, dateTo, timeTo)
        const count = UNITS.get(unit)
        if (!count) throw new Problem(`"${unit}" is no unit of time`)
        if (!from || !to) return null
        // From evening to morning.
        const isOvernight = !dateFrom && !dateTo && to < from
        return count(from, isOvernight ? addDays(to, 1) : to)
      },
    }
  )
}

function momentIn({ read }: Scope, entryTime: Date, dateField: Field | undefined, timeField: Field | undefined) {
  const date = dateField ? read(dateField) : entryTime
  const time = timeField ? read(timeField) : null
  if (!(date instanceof Date) || (timeField && !time)) return null
  if (!(time instanceof ClockTime)) return date
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), 0, 0, 0, time.milliseconds)
}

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
