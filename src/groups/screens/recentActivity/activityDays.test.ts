/*
 * Checks how entries are grouped by day and how the period of a search is worked out. Dates are
 * built in local time, as are the days in activityDays.
 */
import type { EventSummaryItem } from '../../EventSummaryStore'
import { activityDays } from './activityDays'
import { NO_SEARCH, periodOf, startingAt } from './activitySearch'

const entry = (name: string, start: Date): EventSummaryItem => ({
  id: 1,
  name,
  formId: 101,
  userId: 11,
  startTime: start.getTime(),
  endTime: start.getTime(),
})

test('days come newest first, and so do the entries of a day that the server lists oldest first', () => {
  const period = { start: new Date(2027, 2, 1), finish: new Date(2027, 2, 3, 23, 59) }
  const listed = [
    entry('yesterday', new Date(2027, 1, 28, 23)),
    entry('morning', new Date(2027, 2, 2, 0)),
    entry('evening', new Date(2027, 2, 2, 23, 30)),
  ]
  // Months count from 0, so the period is 1 to 3 March. The entry of 28 February falls outside it
  // and leads the list in a group without a day.
  const days = activityDays(listed, period)
  expect(days.map(({ day, entries }) => [day?.getDate(), entries.map(({ name }) => name)])).toEqual([
    [undefined, ['yesterday']],
    [3, []],
    [2, ['evening', 'morning']],
    [1, []],
  ])
  // The days keep their order, so 2 March is still at index 2.
  expect(activityDays(listed, period, true)[2]?.entries.map(({ name }) => name)).toEqual(['morning', 'evening'])
})

test('who looks back over ten years waits for one look at each entry, not for one on each day', () => {
  const period = { start: new Date(2017, 0, 1), finish: new Date(2026, 11, 31, 23, 59) }
  let looks = 0
  const listed = Array.from({ length: 100 }, (_, index) => ({
    ...entry('', period.start),
    // Counts the reads: one to find entries outside the period and one for the day make 200 for
    // 100 entries, below the limit of 500.
    get startTime() {
      looks++
      return new Date(2017, index, 1).getTime()
    },
  }))
  const days = activityDays(listed, period)
  expect(days.filter(({ entries }) => entries.length > 0)).toHaveLength(listed.length)
  expect(looks).toBeLessThan(5 * listed.length)
})

// From 15 February to 15 March 2027, both included, there are 29 days.
test('the usual period is the last month, also for an app that was opened long ago', () => {
  jest.useFakeTimers({ now: new Date(2027, 2, 15, 10) })
  expect(activityDays([], periodOf(NO_SEARCH))).toHaveLength(29)
  jest.setSystemTime(new Date(2027, 2, 16, 0, 1))
  expect(activityDays([], periodOf(NO_SEARCH))[0]?.day?.getDate()).toBe(16)
  jest.useRealTimers()
})

test('another first day brings the last one along', () => {
  expect(startingAt(new Date(2027, 0, 10)).finish).toEqual(new Date(2027, 1, 10))
})
