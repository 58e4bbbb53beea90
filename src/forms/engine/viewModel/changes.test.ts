/*
 * Drives one long-lived form through 300 changes and, after each, opens a second form that has no
 * past. Both get the same values and must agree on the result of validation, on the table errors
 * and on the rows written for the calculation. Anything that the first form wrongly keeps from an
 * earlier change shows up as a difference.
 */
import type { EventValue, FormValues } from '../Event'
import { FormFieldTypes } from '../FormItemTypes'
import { column, openViewModel } from './formForTests'

const NOON = String(new Date(2027, 0, 1, 12).getTime())
const VALUES: readonly EventValue[] = ['', null, '5', '-2.5', 'x', 'Yes', NOON, 7, '#!MULTI_ROW!#']
const rule = {
  formType: 'EVENT',
  matchAll: true,
  filters: [{ fieldName: 'Minutes', operator: 'Equal To', value: '5' }],
}

/**
 * VALUES holds '5' among others, so changes to Minutes can both meet the rule and break it.
 */
const FIELDS = [
  { name: 'Minutes', formItemType: 'Number' },
  ...FormFieldTypes.map((formItemType, index) => ({
    name: `${formItemType} (${index})`,
    formItemType,
    required: index % 2 === 0,
    options: ['Yes', 'No'],
    applicableWhen: index % 5 === 0 ? rule : null,
  })),
  column('Reps', { formItemType: 'Whole Number', required: true }),
  column('Day', { formItemType: 'Date' }),
]

/** The same numbers each time, so that a failure can be looked at. */
function numbers(seed = 1) {
  let last = seed
  return (below: number) => {
    // The product stays below 2^53, so no digit is lost. Seed 1 gives 48271 first, and below 9
    // that is 4. A seed of 0 would give 0 for ever.
    last = (last * 48_271) % 2_147_483_647
    return last % below
  }
}

beforeAll(() => jest.useFakeTimers())
afterAll(() => jest.useRealTimers())

test('after many changes a form checks and writes what one would that has just been opened with the same values', () => {
  const next = numbers()
  const anyValue = () => VALUES[next(VALUES.length)] ?? null
  const form = openViewModel(FIELDS)
  const { validate } = form.validationSchema()
  const values: FormValues = { ...form.getInitialValues(), __startTime: 0, __finishTime: 0 }
  for (let change = 0; change < 300; change++) {
    const field = form.selectedForm.formFields[next(FIELDS.length)]!
    // Drops none to all three of the cells, so that tables of different lengths and empty ones
    // occur too.
    const value = field.isTable ? [anyValue(), anyValue(), anyValue()].slice(next(4)) : anyValue()
    values[field.safeName] = value
    // Validation takes values by form key, writing for the calculation by plain name.
    const plain = Object.fromEntries(
      form.selectedForm.formFields.map(({ name, safeName }) => [name, values[safeName]!]),
    )
    const given = { ...plain, __startTime: 0, __finishTime: 0 }

    const opened = openViewModel(FIELDS)
    expect(validate(values)).toEqual(opened.validationSchema().validate(values))
    expect(form.multiRowsFieldError).toEqual(opened.multiRowsFieldError)
    expect(form.writeForCalculation(given)?.value.rows).toEqual(opened.writeForCalculation(given)?.value.rows)
  }
})
