/*
 * Works through how a new day or clock time changes the start and finish of an entry. Each row of
 * the table holds a result and the two times expected of it.
 */
import { finishingAt, onDay, startingAt } from './editTimes'

/**
 * Months count from 0, so 2 is March. The times are local, as are those that the functions build.
 */
const at = (day: number, hour: number, minute: number) => new Date(2024, 2, day, hour, minute)
const times = { start: at(30, 10, 0), finish: at(31, 0, 30) }

// In some places the clock goes forward on the 31st.
test.each([
  ['another day keeps both clock times', onDay(times, at(31, 12, 0)), [at(31, 10, 0), at(31, 0, 30)]],
  ['a start moves on to a quarter hour', startingAt(times, { hour: 10, minute: 7 }), [at(30, 10, 15), at(30, 11, 15)]],
  ['a late entry ends on the next day', startingAt(times, { hour: 23, minute: 30 }), [at(30, 23, 30), at(31, 0, 30)]],
  ['a finish before the start, too', finishingAt(times, { hour: 9, minute: 59 }), [at(30, 10, 0), at(31, 10, 0)]],
  ['a finish keeps the start', finishingAt(times, { hour: 10, minute: 0 }), [at(30, 10, 0), at(30, 10, 0)]],
])('%s', (_name, { start, finish }, expected) => {
  expect([start, finish]).toEqual(expected)
})
