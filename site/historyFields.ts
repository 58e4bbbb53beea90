import { CalculationPlan } from '../engine/calculationPlan.ts'
import { isHistory } from '../engine/rules.ts'
import type { EventJSONValue } from '../src/api/records.ts'
import { type Field, fieldsOf, type Form } from './data/formBuilder.ts'

const historyFieldsOf = (form: Form): Field[] =>
  fieldsOf(form).filter(({ formItemType = '' }) => isHistory({ type: formItemType }))

const plans = new WeakMap<Form, CalculationPlan>()

const planOf = (form: Form) => {
  const plan = plans.get(form) ?? new CalculationPlan(form.schema)
  plans.set(form, plan)
  return plan
}

export const hasHistoryFields = (form: Form) => historyFieldsOf(form).length > 0

/** Works out what the fields about the past tell, from one of a person's entries on. They come oldest first. */
export const fillHistoryFields = (form: Form, entries: readonly EventJSONValue[], from: number) => {
  const fields = historyFieldsOf(form)
  if (fields.length === 0 || from < 0) return
  const rows = entries.map((entry) => entry.rows)
  for (const [index, entryRows] of rows.entries()) {
    if (index < from) continue
    planOf(form).fillHistory(entryRows, rows.slice(0, index))
    for (const { name, properties } of fields) round(entryRows[0], name, properties['numeric-format'])
  }
}

/** To as many decimals as "0.00" has, and written as the engine writes numbers. */
const round = (row: EventJSONValue['rows'][string] | undefined, name: string, format: string | null | undefined) => {
  if (!row?.[name] || !format) return
  const number = Number(Number(row[name]).toFixed(format.split('.')[1]?.length ?? 0))
  row[name] = Number.isInteger(number) ? `${number}.0` : String(number)
}
