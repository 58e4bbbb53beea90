/*
 * Checks when a saved entry becomes read-only: by a time of day, by weekdays, or by a mark that
 * may take effect only after a delay. The clock is faked, so a test sets the current time first
 * and then asks. The last two tests combine these settings as a form holds them.
 */
import { canMarkLocked, entryIsLocked, lockDayPassed, lockDelayExpired, lockTimePassed } from './locks'

// 4 March 2024 is a Monday.
const march = (day: number, hours: number, minutes = 0) => new Date(2024, 2, day, hours, minutes)

const at = (now: Date) => jest.setSystemTime(now)

// Fake timers have to be on before a test can set the system time.
beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test.each([
  ['17:00', march(4, 10), march(4, 17)],
  ['17:00', march(4, 18), march(5, 17)],
])('a lock time of %s locks an entry saved %s after %s', (time, saved, lockMoment) => {
  // The lock moment itself is still open, as the comparison is strict; one millisecond later the
  // entry is locked.
  at(lockMoment)
  expect(lockTimePassed(saved, time)).toBe(false)
  at(new Date(lockMoment.getTime() + 1))
  expect(lockTimePassed(saved, time)).toBe(true)
})

// An entry saved on Saturday the 9th with day 5 waits (5 - 6 + 7) % 7 = 6 days, until Friday the
// 15th. With several days the earliest moment locks. A Monday entry saved after Monday's lock time
// waits a full week, and 7 and 0 both lead to Sunday the 10th.
test.each([
  ['[5]', null, march(6, 12), new Date(2024, 2, 8, 23, 59, 59, 999)],
  ['[5]', null, march(9, 12), new Date(2024, 2, 15, 23, 59, 59, 999)],
  ['[1,3]', '09:30', march(5, 12), march(6, 9, 30)],
  ['[1,3]', '09:30', march(4, 8), march(4, 9, 30)],
  ['[1]', '09:30', march(4, 10), march(11, 9, 30)],
  ['[7]', '12:00', march(4, 8), march(10, 12)],
  ['[0]', '12:00', march(4, 8), march(10, 12)],
])('lock days %s at %s lock an entry saved %s after %s', (days, time, saved, lockMoment) => {
  at(lockMoment)
  expect(lockDayPassed(saved, days, time)).toBe(false)
  at(new Date(lockMoment.getTime() + 1))
  expect(lockDayPassed(saved, days, time)).toBe(true)
})

// "Friday" isn't JSON and gives no weekdays; "noon" gives an invalid date, and a comparison with
// that is false.
test('settings that cannot be read never lock', () => {
  at(march(30, 12))
  expect(lockDayPassed(march(4, 8), 'Friday', null)).toBe(false)
  expect(lockTimePassed(march(4, 8), 'noon')).toBe(false)
})

test('a lock delay counts in hours from the last save', () => {
  at(march(4, 10, 1))
  expect(lockDelayExpired(march(4, 8), '2 hours')).toBe(true)
  expect(lockDelayExpired(march(4, 8), '3 hours')).toBe(false)
  // Without a digit the delay counts as 0 hours, so the lock has already taken effect.
  expect(lockDelayExpired(march(4, 8), 'soon')).toBe(true)
})

test('an entry marked as locked follows the delay of its form', () => {
  at(march(4, 10))
  const form = { saveAndLockDay: null, saveAndLockTime: null, lockDelay: null }
  const entry = { updatedAt: march(4, 9), locked: true }

  expect(entryIsLocked(null, { ...form, saveAndLockTime: '08:00' })).toBe(false)
  expect(entryIsLocked(entry, form)).toBe(true)
  // Saved at 9:00 with a delay of two hours, the entry is open until 11:00, and it is 10:00 now.
  expect(entryIsLocked(entry, { ...form, lockDelay: '2 hours' })).toBe(false)
  expect(entryIsLocked({ ...entry, locked: false }, form)).toBe(false)
})

// A lock by the clock alone rules out marking; a delay allows it again, even beside a lock time.
test.each([
  [null, null, true],
  ['17:00', null, false],
  ['17:00', '2 hours', true],
])('with the lock time %s and the delay %s an entry can be marked: %s', (saveAndLockTime, lockDelay, expected) => {
  expect(canMarkLocked({ saveAndLockDay: null, saveAndLockTime, lockDelay })).toBe(expected)
})
