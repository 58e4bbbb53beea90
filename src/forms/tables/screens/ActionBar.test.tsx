/*
 * Drives the bar through its buttons and its text input, first by itself and then within a group
 * entry, where the add button also depends on the active cell.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'

import { FormType } from '@/api'
import { FormRendererContext, OpenForm } from '@/forms/entry/screens'

import { ActionBar } from './ActionBar'

const quantity = () => screen.getByTestId('form.table-drawer.row-quantity.text')
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }))
const addButton = () => screen.getByRole('button', { name: 'Add row/s' })

test('any number of rows is added at once, and then none is asked for', async () => {
  const addRow = jest.fn()
  await render(<ActionBar addRow={addRow} />)
  expect(addButton()).toBeDisabled()
  await press('One row less')
  expect(quantity()).toHaveDisplayValue('0')
  // Text that isn't all digits leaves the input empty, and an empty input counts as 0, so the two
  // presses below arrive at 2.
  await fireEvent.changeText(quantity(), 'x')
  expect(quantity()).toHaveDisplayValue('')
  await press('One row more')
  await press('One row more')
  await fireEvent.press(addButton())
  expect(addRow.mock.calls).toEqual([[2]])
  expect(quantity()).toHaveDisplayValue('0')
})

test('in a group entry rows are added to the athlete whose cell is edited', async () => {
  const group = { formId: 1, formType: FormType.EVENT, formIsReadOnly: false, isOfflineEntry: false, userIds: [1, 2] }
  const bar = (row: number) => (
    <FormRendererContext value={new OpenForm(group, null, null)}>
      <ActionBar activeCell={{ row, column: 0, subrow: 0 }} addRow={jest.fn()} />
    </FormRendererContext>
  )
  // Row -1 is no cell, so there is no athlete to add to yet. The typed 3 survives the rerender,
  // and row 0 alone enables the button.
  const { rerender } = await render(bar(-1))
  await fireEvent.changeText(quantity(), '3')
  expect(addButton()).toBeDisabled()
  await rerender(bar(0))
  expect(addButton()).toBeEnabled()
})
