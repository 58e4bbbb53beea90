/*
 * Builds small forms and entries for tests and runs the calculation on them. The calculation goes
 * through the calculator's text interface: all inputs are written as JSON and the rows are read
 * back from the reply. Saving takes the shorter way, straight to a plan with the earlier entries,
 * and reads the result from the entry it passed in.
 */
import type { AggregateData } from './aggregateData.ts'
import type { Row, Rows } from './cells.ts'
import { CalculationPlan } from './calculationPlan.ts'
import { writeDay } from './dates.ts'
import type { FormSchema, SchemaField } from './fields.ts'
import { JSCalculatorHelper } from './JSCalculatorHelper.ts'

/** A field, by its name and type. */
export const item = (name: string, formItemType: string, more: Partial<SchemaField> = {}): SchemaField => ({
  name,
  formItemType,
  ...more,
})

/**
 * Neighbouring columns share a table; a plain item between them splits it, since fieldsOf raises
 * the table number there.
 */
export const column = (name: string, formItemType: string, equation?: string): SchemaField =>
  item(name, formItemType, { multipleRecords: true, properties: { equation } })

/**
 * All items stand in one section, at the depth where fieldsOf looks for them.
 */
const formOf = (items: readonly SchemaField[]): FormSchema => ({
  id: 12,
  name: 'Training',
  children: [{ children: [{ children: items.map((value) => ({ value })) }] }],
})

interface Given {
  rows: Rows
  person?: object
  earlier?: AggregateData
  isProfile?: boolean
  finish?: Date
}

/** The rows of an entry of 15 March 2027, 17:00 to 18:30, after its calculated fields were filled. */
export function calculate(
  items: readonly SchemaField[],
  { rows, person, earlier = {}, isProfile, finish = new Date(2027, 2, 15, 18, 30) }: Given,
): Rows {
  const form = formOf(items)
  const entry = {
    rows,
    startTime: String(new Date(2027, 2, 15, 17).getTime()),
    finishTime: String(finish.getTime()),
  }
  // The order must match the parameters of both calculator calls. A person with an id of its own
  // replaces the 7.
  const inputs = [{}, {}, { id: 7, ...person }, form, entry, earlier].map((input) => JSON.stringify(input))
  const [application = '', currentUser = '', about = '', schema = '', value = '', aggregate = ''] = inputs
  const calculator = new JSCalculatorHelper()
  const reply = isProfile
    ? calculator.simpleHistorylessProfileCalculate(application, currentUser, about, schema, value, aggregate)
    : calculator.simpleHistorylessCalculate(application, currentUser, about, schema, value, aggregate)
  return JSON.parse(reply).rows
}

/** The rows of an entry of that day, from 17:00 to 18:30. */
export const entryOf = (day: Date, row: Row): Rows => ({
  0: {
    ...row,
    _datetimestring_: writeDay(day),
    _starttimestring_: '17:00',
    _finishdatetimestring_: writeDay(day),
    _finishtimestring_: '18:30',
  },
})

/** The newest entry's first row after the server has saved it. */
export function save(items: readonly SchemaField[], earlier: readonly Rows[], entry: Rows) {
  // The filled values are read from the entry itself, so the caller's object changes too.
  new CalculationPlan(formOf(items)).fillHistory(entry, earlier)
  return entry[0] ?? {}
}
