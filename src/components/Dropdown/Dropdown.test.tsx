/*
 * Checks Dropdown through what a user sees and presses: the text on the button, the rows offered,
 * the calls a choice makes and the cases in which nothing opens. Each test runs on fake timers, so
 * the search helper can let time pass without a real delay.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { Dropdown } from './Dropdown'

const PERIODS = [
  { value: 0, label: 'Days' },
  { value: 1, label: 'Weeks' },
  { value: 2, label: 'Months' },
]

const button = () => screen.getByRole('combobox')
/**
 * Keeps the order of this fixed list, so it proves which labels are shown but not in what order
 * the rows stand.
 */
const offered = () => ['Wind', 'Rain', 'Sun'].filter((label) => screen.queryByText(label))
/**
 * Moves the clock on by 200 ms inside act, so that updates due in that time are rendered before
 * the next expectation.
 */
const search = async (text: string) => {
  await fireEvent.changeText(screen.getByTestId('search-bar'), text)
  await act(() => jest.advanceTimersByTime(200))
}

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

// The value 0 counts as a choice although it is falsy, while an empty list counts as none.
test.each([
  [{ value: 0 }, 'Days'],
  [{ value: undefined }, 'Select an option'],
  [{ value: [1], multiple: true }, 'Weeks'],
  [{ value: [1, 2], multiple: true }, '2 selected'],
  [{ value: [], multiple: true }, 'Select an option'],
])('with %p the button says %s', async (choice, text) => {
  await render(<Dropdown options={PERIODS} {...choice} />)
  expect(button()).toHaveTextContent(text, { exact: false })
})

test('an option that stands twice is offered once', async () => {
  await render(<Dropdown options={[...PERIODS, ...PERIODS]} />)
  await fireEvent.press(button())
  expect(screen.getAllByText('Weeks')).toHaveLength(1)
})

test('a choice is reported and closes the list', async () => {
  const [onChange, onPress] = [jest.fn(), jest.fn()]
  await render(<Dropdown onChange={onChange} options={[{ value: 'a', label: 'Save', onPress }]} />)
  await fireEvent.press(button())
  await fireEvent.press(screen.getByText('Save'))
  expect(onChange).toHaveBeenCalledWith('a')
  expect(onPress).toHaveBeenCalled()
  expect(screen.queryByText('Save')).not.toBeOnTheScreen()
})

test('the search finds labels and values, and is kept until something is chosen', async () => {
  const weather = [
    { value: 'Poor - 1', label: 'Wind' },
    { value: 'Poor - 2', label: 'Rain' },
    { value: 'Good', label: 'Sun' },
  ]
  await render(<Dropdown showFilter options={weather} />)
  await fireEvent.press(button())
  expect(offered()).toEqual(['Wind', 'Rain', 'Sun'])
  await search('snow')
  expect(screen.getByText('No options found.')).toBeOnTheScreen()
  // Matches the values Poor - 1 and Poor - 2 in spite of the capital; no label contains the word.
  await search('poor')
  expect(offered()).toEqual(['Wind', 'Rain'])

  await fireEvent.press(screen.getByRole('button', { name: 'Close' }))
  expect(offered()).toEqual([])
  await fireEvent.press(button())
  expect(offered()).toEqual(['Wind', 'Rain'])
  await fireEvent.press(screen.getByText('Wind'))
  await fireEvent.press(button())
  expect(offered()).toEqual(['Wind', 'Rain', 'Sun'])
})

// Either case disables the button, so the press leaves the list closed.
test.each([{ readOnly: true, options: PERIODS }, { options: [] }])(
  'with %p there is nothing to open',
  async (given) => {
    await render(<Dropdown {...given} />)
    expect(button()).toBeDisabled()
    await fireEvent.press(button())
    expect(screen.queryByText('Days')).not.toBeOnTheScreen()
  },
)
