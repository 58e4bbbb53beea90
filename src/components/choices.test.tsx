/*
 * Checks the fields that are answered by choosing: what they hand to `onChange`, and what they
 * refuse. Options are pressed by their labels while values are expected back, so a field that
 * mixed up the two would fail. Only the first test feeds the answer back into the field; the
 * others look at a single value.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { useState } from 'react'

import { MultiSelect, RadioButtonSelect, Tick } from '.'

/**
 * The label differs from its value: "A!" is pressed, "A" is stored.
 */
const toOptions = (values: readonly string[]) => values.map((value) => ({ value, label: `${value}!` }))

test('several options are stored in the order in which they were chosen', async () => {
  const stored: string[] = []
  const Field = () => {
    const [value, setValue] = useState('')
    // Each answer becomes the next `value`, since the field adds to or takes from what it is
    // given.
    const store = (next: string) => {
      stored.push(next)
      setValue(next)
    }
    return <MultiSelect onChange={store} translatedOptions={toOptions(['A', 'B', 'C'])} value={value} />
  }
  await render(<Field />)
  // The second press on a label takes it out wherever it stands: "C!" turns `A|C|B` into `A|B`,
  // and the others keep their order.
  for (const label of ['A!', 'C!', 'B!', 'C!', 'A!', 'B!']) await fireEvent.press(screen.getByText(label))
  expect(stored).toEqual(['A', 'A|C', 'A|C|B', 'A|B', 'B', ''])
})

test('a yes-or-no question has its own two answers, and the chosen one is marked', async () => {
  const onChange = jest.fn()
  // Three options are passed, yet the type puts its own two in their place.
  const options = toOptions(['Ja', 'Nein', 'Vielleicht'])
  await render(<RadioButtonSelect onChange={onChange} translatedOptions={options} type="Yes / No" value="No" />)
  const answers = screen.getAllByRole('radio')
  expect(answers).toHaveLength(2)
  expect(answers[1]).toBeChecked()
  await fireEvent.press(screen.getByText('Yes'))
  expect(onChange).toHaveBeenCalledWith('Yes')
})

test('neither an option without a value nor a locked field can be chosen', async () => {
  const onChange = jest.fn()
  // Zero is a value like any other and can be chosen; only a missing one can't.
  const options = [{ value: 0, label: 'None' }, { label: 'Nothing to store' }]
  await render(
    <>
      <RadioButtonSelect onChange={onChange} translatedOptions={options} value="" />
      <RadioButtonSelect readOnly onChange={onChange} type="True / False" value="" />
      <MultiSelect readOnly onChange={onChange} translatedOptions={toOptions(['A'])} value="A" />
      <Tick readOnly label="Ready" onChange={onChange} translatedOptions={toOptions(['No', 'Yes'])} value="" />
    </>,
  )
  for (const label of ['Nothing to store', 'True', 'A!', 'Ready']) await fireEvent.press(screen.getByText(label))
  expect(onChange).not.toHaveBeenCalled()
  await fireEvent.press(screen.getByText('None'))
  expect(onChange).toHaveBeenCalledWith(0)
})

// Value held, options, whether it shows as ticked, and what a press hands on. In the last row the
// single option belongs to the empty box, so there is nothing to tick with: null doesn't count as
// ticked, and a press gives null again.
test.each([
  ['', ['No', 'Yes'], false, 'Yes'],
  ['Yes', ['No', 'Yes'], true, 'No'],
  [null, ['Yes'], false, null],
])('a tick field that holds %p, with the options %p', async (value, options, isTicked, next) => {
  const onChange = jest.fn()
  await render(<Tick label="Ready" onChange={onChange} translatedOptions={toOptions(options)} value={value} />)
  await fireEvent.press(screen.getByRole('checkbox', { checked: isTicked }))
  expect(onChange).toHaveBeenCalledWith(next)
})
