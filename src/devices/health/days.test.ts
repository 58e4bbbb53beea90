import type { EventJSON } from '@/api'

import { daysOf, daysSince, lastDays, searchRange } from './days'

declare const travelTo: (timeZone: string) => void

const HOUR = 60 * 60_000

const at = (text: string) => jest.setSystemTime(new Date(text))

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

const recordOf = ({ startTime, finishTime }: ReturnType<typeof daysOf>[number], offset = 0): EventJSON => ({
  type: 'event',
  value: {
    id: 1,
    userId: 1,
    formId: 1,
    rows: {},
    startTime: String(startTime.getTime() + offset),
    finishTime: String(finishTime.getTime() + offset),
  },
})

test.each([
  ['where clocks are put forward at midnight', 'America/Santiago', '2026-09-08T12:00'],
  ['where clocks are put back', 'Europe/Vienna', '2026-10-27T00:30'],
  ['where half an hour is enough', 'Australia/Lord_Howe', '2026-10-06T23:45'],
])('every day is there once %s', (_, timeZone, now) => {
  travelTo(timeZone)
  at(now)
  const { from, to } = lastDays(5, 0)
  const days = daysOf({ from, to }).map(({ samples }) => samples)
  expect(new Set(days.map((day) => day.from.toDateString())).size).toBe(6)
  expect(days.map((day) => day.to)).toEqual([...days.slice(1).map((day) => day.from), to])
  expect(days[0]?.from).toEqual(from)
})

test('today lasts as long as its last hour, which comes twice where clocks are put back at midnight', () => {
  travelTo('America/Santiago')
  at('2026-04-05T03:30Z')
  expect(lastDays(0, 0).to).toEqual(new Date('2026-04-05T03:59:59.999Z'))
})

test('no offset of the site leaves a day out, and records are looked for as far off as its clock is', () => {
  travelTo('Europe/Vienna')
  at('2026-06-10T21:00')
  for (const hours of [-11, 0, 14]) {
    const period = lastDays(1, hours * HOUR)
    expect(period.from.getTime()).toBeLessThanOrEqual(new Date('2026-06-09T00:00').getTime())
    const [from, to] = searchRange(period, hours * HOUR)
    for (const day of daysOf(period)) {
      const { startTime } = recordOf(day, hours * HOUR).value
      expect(Number(startTime)).toBeGreaterThan(from)
      expect(Number(startTime)).toBeLessThan(to)
    }
  }
})

test('the record of the night before is looked for, too, when that day had 25 hours', () => {
  travelTo('America/Los_Angeles')
  at('2026-11-03T12:00')
  const period = lastDays(1, 0)
  expect(searchRange(period, 0)[0]).toBeLessThanOrEqual(new Date('2026-11-01T00:00').getTime())
})

test('the record of a day is found again after a flight in either direction', () => {
  travelTo('Europe/Vienna')
  at('2026-06-10T21:00')
  const offset = 5 * HOUR
  const records = daysOf(lastDays(2, 0)).map((day) => recordOf(day, offset))
  for (const timeZone of ['America/Los_Angeles', 'Asia/Tokyo']) {
    travelTo(timeZone)
    const period = { from: new Date('2026-06-08T00:00'), to: new Date('2026-06-10T23:59') }
    expect(daysOf(period, records, offset).map(({ record }) => record)).toEqual(records)
  }
})

test.each([
  ['a moment later', '2026-06-10T21:00', '2026-06-10T20:59', 1],
  ['a day and a half later', '2026-06-12T09:00', '2026-06-10T21:00', 2],
  ['after a night that has lost an hour', '2026-03-30T00:10', '2026-03-28T23:50', 2],
])('%s, the next sync reaches back to the last one', (_, now, last, days) => {
  travelTo('Europe/Vienna')
  at(now)
  expect(daysSince(new Date(last).getTime())).toBe(days)
})
