// What a key costs in a form of 300 fields with 60 formulas, in milliseconds: `node engine/benchmark.mjs`.
// It tells what a change costs, and fails on no figure.
import { runInNewContext } from 'node:vm'

import { engineScript } from './build.mjs'

const RUNS = 200

/** Every fifth field is calculated from its neighbours and from the calculated field before it. */
const fields = Array.from({ length: 300 }, (_, index) => ({
  name: `Field ${index} (a.u.)`,
  formItemType: index % 5 === 4 ? 'Calculation' : 'Number',
  properties:
    index % 5 === 4
      ? {
          equation: `if(Field ${index - 1} (a.u.) > 3, sum(Field ${index - 2} (a.u.), Field ${Math.max(0, index - 5)} (a.u.)), Field ${index - 4} (a.u.) * 2) / 1.5`,
        }
      : {},
}))
const form = JSON.stringify({
  id: 1,
  name: 'Large',
  children: [{ children: [{ children: fields.map((value) => ({ value })) }] }],
})
const entry = (key) =>
  JSON.stringify({ rows: { 0: Object.fromEntries(fields.map(({ name }, index) => [name, `${index + key}.0`])) } })

const page = { console }
runInNewContext(engineScript, page)
const Calculator = page.goog.module.get('com.form.gwt.client.form.view.binder.calculations.JSCalculatorHelper$impl')

const measure = (key) => {
  const text = entry(key)
  const start = performance.now()
  new Calculator().simpleHistorylessCalculate('{}', '{}', '{"id":7}', form, text, '{}')
  return performance.now() - start
}

const first = measure(0)
const times = Array.from({ length: RUNS }, (_, key) => measure(key + 1)).toSorted((one, other) => one - other)
console.log({
  'first run, with the formulas read': first,
  'later runs, median': times[RUNS / 2],
  slowest: times[RUNS - 1],
})
