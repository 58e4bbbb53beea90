/*
 * Opens forms of 300 and 1000 made-up fields and logs the median time of each step. The first step
 * opens a new view model in every run, while the later ones share a single one, so their figures
 * may include whatever it keeps between calls.
 */
import { klFormToSimpleJSON } from '../klFormToSimpleJSON'
import { column, openViewModel } from './formForTests'

/**
 * How long a large form takes, in milliseconds. Tells what a change costs, and fails on no figure:
 * `npx jest --testMatch '**\/viewModel/benchmark.ts'`
 */

const RUNS = 50

const typeOf = (index: number) => ['Single Line Text', 'Number', 'Dropdown', 'Date', 'Calculation'][index % 5] ?? ''

const fieldsOf = (count: number) =>
  Array.from({ length: count }, (_, index) => {
    const field = { name: `Field ${index} (a.u.)`, formItemType: typeOf(index), required: true, options: ['a', 'b'] }
    // Three of ten fields become table columns, 90 of 300. Types repeat every five fields, so only
    // the first three types end up in tables, never a date or a calculation.
    return index % 10 < 3 ? column(field.name, { ...field, properties: { 'table-rows': '5' } }) : field
  })

function median(step: () => unknown) {
  const times = Array.from({ length: RUNS }, () => {
    const start = process.hrtime.bigint()
    step()
    return Number(process.hrtime.bigint() - start) / 1e6
  })
  // With 50 runs this takes index 25, the upper of the two middle times. RUNS has to stay even: 51
  // would give index 25.5 and so undefined.
  return times.toSorted((first, second) => first - second)[RUNS / 2]?.toFixed(2)
}

test.each([300, 1000])('a form of %i fields', (count) => {
  const fields = fieldsOf(count)
  const form = openViewModel(fields)
  const values = form.getInitialValues()
  const event = form.writeForCalculation()
  console.info({
    fields: count,
    'read the definition and open': median(() => openViewModel(fields)),
    'simplify the definition alone': median(() => klFormToSimpleJSON(form.rawFormOriginalSchema)),
    'initial values': median(() => form.getInitialValues()),
    'check everything': median(() => form.validationSchema().validate(values)),
    'write for the calculation': median(() => form.writeForCalculation(values)),
    'read what was calculated': median(() => event && form.readCalculated(event.value)),
  })
})
