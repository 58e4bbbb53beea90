/*
 * Renders a single date or time field with the clock held at one moment, and checks both what it
 * shows and what it stores. `openField` hands back the `FormState` that the field writes to, so a
 * test presses its way through the picker and then reads the stored text from `form.values`.
 */
import { fireEvent, screen } from '@testing-library/react-native'

import { device } from '@/platform/device/double'

import { openField } from './fieldForTests'

/**
 * Local time, 5 March as months count from 0. The 20 seconds are there to be cut off when a date
 * is stored.
 */
const now = new Date(2024, 2, 5, 9, 30, 20)

// `setImmediate` stays real, so what waits for it goes on without the fake clock being moved.
beforeEach(() => jest.useFakeTimers({ now, doNotFake: ['setImmediate'] }))
afterEach(() => jest.useRealTimers())

test.each([
  ['a stored date in its own format', String(now.getTime()), { 'date-format': 'DD MMM YYYY' }, '05 Mar 2024'],
  [
    'the month where its format has small letters',
    String(now.getTime()),
    { 'date-format': 'dd/mm/yyyy' },
    '05/03/2024',
  ],
  ['the format of no date', '', { 'date-format': 'DD-MM-YYYY' }, 'DD-MM-YYYY'],
  ['its date where the format is none', String(now.getTime()), { 'date-format': '5' }, '03/05/2024'],
  ['no date that the entry does not hold', '', { 'date-default': 'Today' }, 'MM/DD/YYYY'],
])('a date field shows %s', async (_name, value, properties, text) => {
  const form = await openField({ formItemType: 'Date', properties }, value)
  expect(screen.getByText(text)).toBeOnTheScreen()
  // A default or a format that stands in for a date is only shown: nothing is written until the
  // user confirms.
  expect(form.dirty).toBe(false)
})

test('a locked entry shows no date that it does not hold', async () => {
  await openField({ formItemType: 'Date', properties: { 'date-default': 'Today' } }, '', true)
  expect(screen.queryByText(/\d|MM/)).toBeNull()
})

test('a date is stored to the minute, and may have to be no later than today', async () => {
  const form = await openField({ formItemType: 'Date', properties: { 'date-restrict-future': 'True' } })
  await fireEvent.press(screen.getByText('MM/DD/YYYY'))
  // One day after `now`, so the first day that the restriction shuts out.
  expect(screen.getByRole('button', { name: 'Wednesday, 6 March 2024' })).toBeDisabled()
  await fireEvent.press(screen.getByText('Confirm'))
  expect(form.values['Field']).toBe(String(new Date(2024, 2, 5, 9, 30).getTime()))
})

test('a time is stored in one form, whatever the clock shows', async () => {
  const form = await openField({ formItemType: 'Time' }, '2:15 PM')
  await fireEvent.press(screen.getByText('14:15'))
  // One step takes the minute from 15 to 30, not to 16.
  await fireEvent(screen.getByLabelText('minute'), 'accessibilityAction', { nativeEvent: { actionName: 'increment' } })
  await fireEvent.press(screen.getByText('Confirm'))
  expect(form.values['Field']).toBe('2:30 PM')

  device.uses24HourClock = false
  await openField({ formItemType: 'Time' }, '2:30 PM')
  expect(screen.getByText('2:30 PM')).toBeOnTheScreen()
  device.uses24HourClock = true
})
