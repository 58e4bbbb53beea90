/*
 * Drives the pickers the way a user does, through visible texts, spoken names and accessibility
 * actions, and checks what they tell their caller. The clock is faked for each test, so "today" is
 * 16 August 2022 throughout. The parts covered are the date field with its sheet, the calendar's
 * limits and the order of its title, and the choice of time.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { useState } from 'react'

import { setDateLocale } from '@/i18n/dateLocale'

import { Calendar, DatePicker, SelectTime, type TimeOfDay } from '.'

const button = (name: string) => screen.getByRole('button', { name })
const press = (name: string) => fireEvent.press(button(name))
const open = (shown: string) => fireEvent.press(screen.getByText(shown))

// Months count from 0, so 7 is August.
beforeEach(() => jest.useFakeTimers({ now: new Date(2022, 7, 16, 9, 30), doNotFake: ['setImmediate'] }))
afterEach(() => jest.useRealTimers())

test('a date counts once it is confirmed, and what was cancelled is forgotten', async () => {
  const onDateChange = jest.fn()
  const Page = () => {
    const [date, setDate] = useState<Date>()
    // The mock records the call and also stores the date, so the field shows what was confirmed.
    onDateChange.mockImplementation(setDate)
    return <DatePicker date={date} format="dd-MM-yy" onDateChange={onDateChange} />
  }
  await render(<Page />)
  // Without a date the field shows its format in capitals.
  await open('DD-MM-YY')
  await press('Friday, 5 August 2022')
  await press('Cancel')
  expect(onDateChange).not.toHaveBeenCalled()

  await open('DD-MM-YY')
  await press('Confirm')
  // The confirmed date is the current moment and not 5 August, so the cancelled pick is gone. It
  // can be compared exactly only because the clock is faked.
  expect(onDateChange).toHaveBeenLastCalledWith(new Date())

  await open('16-08-22')
  // The way through the pages: the year in the title opens the years, a year opens its months, and
  // a month opens its days. 2024 is a leap year, so 29 February is there to pick.
  await press('2022')
  await press('2024')
  await press('February 2024')
  await press('Thursday, 29 February 2024')
  await press('Confirm')
  expect(onDateChange).toHaveBeenLastCalledWith(new Date(2024, 1, 29, 12))
  expect(screen.getByText('29-02-24')).toBeOnTheScreen()
})

test('a calendar offers the days between its limits, and no page without one of them', async () => {
  // The limits have times of day, but count as whole days: 5 August is offered though its limit is
  // at 15:00, and 25 August though its limit is at 3:00.
  await render(<Calendar maxDate={new Date(2022, 7, 25, 3)} minDate={new Date(2022, 7, 5, 15)} />)
  expect(button('Thursday, 4 August 2022')).toBeDisabled()
  expect(button('Friday, 5 August 2022')).toBeEnabled()
  expect(button('Thursday, 25 August 2022')).toBeEnabled()
  expect(button('Friday, 26 August 2022')).toBeDisabled()
  // Both arrows are held back within August, so they carry the name of the open page.
  for (const turner of screen.getAllByRole('button', { name: 'August 2022' })) expect(turner).toBeDisabled()
})

// The Japanese name of the month starts with a digit, which puts the year first. The German one
// doesn't, so there the month leads.
test.each([
  ['de', ['August', '2022'], 'Juli 2022'],
  ['ja', ['2022年', '8月'], '2022年7月'],
])('in %s a calendar is titled %j', async (language, title, monthBefore) => {
  setDateLocale(language)
  await render(<Calendar />)
  const [first, second] = title.map((text) => screen.getByText(text))
  // The pattern fits the title's parts in both languages, and the matches come in the order they
  // are drawn, which is what is compared here.
  expect(screen.getAllByText(/^(August|8月|2022年?)$/)).toEqual([first, second])
  expect(button(monthBefore)).toBeOnTheScreen()
  // The locale outlasts the test, so it is set back for those that follow.
  setDateLocale('en-GB')
})

const turnMinute = (action: string) =>
  fireEvent(screen.getByLabelText('minute'), 'accessibilityAction', { nativeEvent: { actionName: action } })

// Each row has a name, the properties, a step and the time told. Hours are told from 0 to 23 even
// when twelve are shown: 14 becomes 2 in the morning, and 12 becomes 0. A minute of 7 isn't
// rounded to a step of 15.
test.each<[string, object, () => Promise<void>, TimeOfDay]>([
  ['tells where twelve hours start', {}, async () => {}, { hour: 1, minute: 0 }],
  ['tells where 24 hours start', { is24hr: true }, async () => {}, { hour: 0, minute: 0 }],
  [
    'keeps the afternoon when the minute turns',
    { initialTime: { hour: 14, minute: 0 }, minuteInterval: 15 },
    () => turnMinute('increment'),
    { hour: 14, minute: 15 },
  ],
  [
    'moves to the morning',
    { initialTime: { hour: 14, minute: 0 } },
    () => fireEvent.press(screen.getByText('AM')),
    { hour: 2, minute: 0 },
  ],
  [
    'holds a minute between two steps',
    { initialTime: { hour: 12, minute: 7 }, minuteInterval: 15 },
    () => fireEvent.press(screen.getByText('AM')),
    { hour: 0, minute: 7 },
  ],
])('a choice of time %s', async (_name, props, act, told) => {
  const onTimeChange = jest.fn()
  await render(<SelectTime {...props} onTimeChange={onTimeChange} />)
  await act()
  // A single call in total means two things: without an initial time the start is told on its own,
  // and with one nothing is told before the user acts.
  expect(onTimeChange).toHaveBeenCalledTimes(1)
  expect(onTimeChange).toHaveBeenLastCalledWith(told)
})
