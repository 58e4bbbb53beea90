/*
 * Drives the iPhone's windows through the queue with fake timers: which one is visible depends on
 * who holds the first place and when that place is given up, by a dismiss event or by a timer.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'

import { Window } from './index.ios'

// As on the phone, a window stays until it has told that it has gone.
jest.unmock('react-native/Libraries/Modal/Modal')

const shown = () => ['table', 'question', 'menu'].filter((name) => screen.queryByTestId(name)?.props['visible'])

const windows = (open: { table?: boolean; question?: boolean; menu?: boolean }) => (
  <>
    <Window testID="table" visible={open.table ?? false}>
      <Text>table</Text>
      {open.menu && (
        <Window testID="menu">
          <Text>menu</Text>
        </Window>
      )}
    </Window>
    <Window testID="question" visible={open.question ?? false}>
      <Text>question</Text>
    </Window>
  </>
)

beforeEach(() => jest.useFakeTimers())
// The outermost queue is shared by the tests, so places that still wait for their timers are given
// up here.
afterEach(() => {
  jest.runAllTimers()
  jest.useRealTimers()
})

test('a window waits until the one before it has gone, and opens at once inside another', async () => {
  await render(windows({ table: true, menu: true }))
  expect(shown()).toEqual(['table', 'menu'])
  await screen.rerender(windows({ question: true }))
  // It would stay if it were told to go before the menu inside it has gone.
  expect(shown()).toEqual(['table'])
  // The menu was unmounted, so its place is held for 100 ms. Then the table is no longer occupied
  // and closes, but the question still waits for its dismiss event.
  await act(async () => jest.advanceTimersByTime(100))
  expect(shown()).toEqual([])
  await fireEvent(screen.getByTestId('table'), 'dismiss')
  expect(shown()).toEqual(['question'])
})

test('a window that never tells that it has gone keeps no other from opening', async () => {
  await render(windows({ table: true }))
  await screen.rerender(windows({ question: true }))
  // No dismiss event comes here: the timer of 1000 ms gives the table's place up.
  await act(async () => jest.advanceTimersByTime(2000))
  expect(shown()).toEqual(['question'])
})
