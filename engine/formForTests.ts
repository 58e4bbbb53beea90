import type { AggregateData } from './aggregateData'
import type { Rows } from './cells'
import type { SchemaField } from './fields'
import { JSCalculatorHelper } from './JSCalculatorHelper'

/** A field, by its name and type. */
export const item = (name: string, formItemType: string, more: Partial<SchemaField> = {}): SchemaField => ({
  name,
  formItemType,
  ...more,
})

export const column = (name: string, formItemType: string, equation?: string): SchemaField =>
  item(name, formItemType, { multipleRecords: true, properties: { equation } })

interface Given {
  rows: Rows
  person?: object
  earlier?: AggregateData
  isProfile?: boolean
}

/** The rows of an entry of 15 March 2027, 17:00 to 18:30, after its calculated fields were filled. */
export function calculate(items: readonly SchemaField[], { rows, person, earlier = {}, isProfile }: Given): Rows {
  const form = { id: 12, name: 'Training', children: [{ children: [{ children: items.map((value) => ({ value })) }] }] }
  const entry = {
    rows,
    startTime: String(new Date(2027, 2, 15, 17).getTime()),
    finishTime: String(new Date(2027, 2, 15, 18, 30).getTime()),
  }
  const inputs = [{}, {}, { id: 7, ...person }, form, entry, earlier].map((input) => JSON.stringify(input))
  const [application = '', currentUser = '', about = '', schema = '', value = '', aggregate = ''] = inputs
  const calculator = new JSCalculatorHelper()
  const reply = isProfile
    ? calculator.simpleHistorylessProfileCalculate(application, currentUser, about, schema, value, aggregate)
    : calculator.simpleHistorylessCalculate(application, currentUser, about, schema, value, aggregate)
  return JSON.parse(reply).rows
}
