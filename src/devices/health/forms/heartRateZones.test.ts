/*
 * Checks mapHeartRateZones without a form or a health store: first which heart rate counts as the
 * highest, then how the time between samples is shared out among the zones.
 */
import { subYears } from 'date-fns'

import type { EventValues } from '@/forms/engine'

import { mapHeartRateZones } from './heartRateZones'

const startDate = new Date(2026, 4, 12, 9)
const endingAfter = (seconds: number, quantity: number) => ({
  quantity,
  endDate: new Date(startDate.getTime() + seconds * 1000),
})
/**
 * Counted back from today, because the age is measured against the current clock. A day's
 * difference through UTC changes the result far less than the comparison notices.
 */
const birthday = (years: number) => subYears(new Date(), years).toISOString().slice(0, 10)

/** Zones of ten per cent, from 50 on. */
const percentages = Object.fromEntries(
  [50, 60, 70, 80, 90].flatMap((lower, index) => [
    [`HR Zone ${index + 1} Lower Percentage`, String(lower)],
    [`HR Zone ${index + 1} Upper Percentage`, String(lower + 10)],
  ]),
)

const zonesOf = (samples: ReturnType<typeof endingAfter>[], values: EventValues, dateOfBirth?: string) =>
  mapHeartRateZones(samples, { startDate }, values, dateOfBirth)

// At 30 the formula gives 207 - 0.7 * 30 = 186; at 16, the lowest age used, it gives 195.8.
test.each<[what: string, highest: number, samples: number[], athleteMax: string, dateOfBirth: string | undefined]>([
  ["the athlete's own", 190, [150], '190', birthday(30)],
  ['a higher one that was measured', 200, [200], '190', undefined],
  ['by age', 186, [150], '', birthday(30)],
  ['of children, as if they were 16', 195.8, [], '', birthday(10)],
  ['of an age that cannot be read', 195.8, [], '', '12.05.1996'],
  ['measured alone', 150, [150, 140], '', undefined],
])('the highest heart rate: %s', (_, highest, samples, athleteMax, dateOfBirth) => {
  const measured = samples.map((quantity, index) => endingAfter(index * 60, quantity))
  const { maxHeartRate } = zonesOf(measured, { 'Athlete Max HR': athleteMax }, dateOfBirth)
  expect(maxHeartRate).toBeCloseTo(highest, 1)
})

// With a maximum of 200 the zones begin at 100, 120, 140, 160 and 180. In the last case, 110 fills
// the first 60 seconds, the sample ending at 50 adds nothing, and the one ending at 90 adds 30 to
// zone 2.
test.each<[what: string, times: number[], samples: ReturnType<typeof endingAfter>[]]>([
  ['three minutes', [0, 180, 0, 0, 0], [endingAfter(60, 125), endingAfter(120, 130), endingAfter(180, 139)]],
  ['the limits', [0, 60, 0, 0, 60], [endingAfter(60, 120), endingAfter(120, 200)]],
  ['below all zones', [0, 0, 0, 0, 0], [endingAfter(60, 99)]],
  ['two devices at once', [60, 30, 0, 0, 0], [endingAfter(60, 110), endingAfter(50, 130), endingAfter(90, 130)]],
])('time in the zones: %s', (_, times, samples) => {
  const { zones } = zonesOf(samples, { 'Athlete Max HR': '200', ...percentages })
  expect(zones.map(({ time }) => time / 1000)).toEqual(times)
})

test('a form without zones has no time in them', () => {
  const { maxHeartRate, zones } = zonesOf([endingAfter(60, 150)], {})
  expect(maxHeartRate).toBe(150)
  expect(zones.every(({ time }) => time === 0)).toBe(true)
})
