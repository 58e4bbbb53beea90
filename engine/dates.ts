import { twoDigits } from './numbers.ts'
import { ClockTime, DAY, HOUR, MINUTE, Moment } from './times.ts'

/** Days and times as the device's clock shows them. */

export const writeDay = (date: Date) =>
  `${twoDigits(date.getDate())}/${twoDigits(date.getMonth() + 1)}/${String(date.getFullYear()).padStart(4, '0')}`

/** The text that goes with a date's milliseconds in an entry. */
export const writeDateTime = (date: Date) =>
  `${writeDay(date)}${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`

/** As `writeDateTime`; seconds may follow. Null for any other text. */
export function readDateTime(text: string): Date | null {
  const parts = /^(\d\d)\/(\d\d)\/(\d{4})(\d\d):(\d\d)(?::(\d\d):(\d{3}))?$/.exec(text)
  if (!parts) return null
  const [day = 0, month = 0, year = 0, ...time] = parts.slice(1).map((part) => Number(part ?? 0))
  return new Date(year, month - 1, day, ...time)
}

/** The milliseconds since midnight in "2:30 PM" or "14:30"; null for any other text. */
export function readClock(text: string): number | null {
  const [, hour, minute, half] = /^(\d{1,2}):(\d\d)(?: ?([AP])M)?$/i.exec(text.trim()) ?? []
  if (hour === undefined) return null
  const hours = half ? (Number(hour) % 12) + (half.toUpperCase() === 'P' ? 12 : 0) : Number(hour)
  return (hours * 60 + Number(minute)) * MINUTE
}

export const clockTimeIn = (date: Date) => new ClockTime(date.getHours() * HOUR + date.getMinutes() * MINUTE)

/** The day and the clock time that an entry names apart. */
export function readMoment(day: string, clock: string): Moment {
  const date = readDateTime(`${day}00:00`)
  const time = readClock(clock)
  return new Moment(date && time !== null ? date.setHours(0, 0, 0, time) : Number.NaN)
}

/** Days by the calendar, whatever the hour: the clocks change between some of them. */
const dayNumber = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY

export const daysBetween = (from: Date, to: Date) => dayNumber(to) - dayNumber(from)

export function addDays(date: Date, days: number): Date {
  const moved = new Date(date)
  moved.setDate(date.getDate() + Math.floor(days))
  return new Date(moved.getTime() + (days - Math.floor(days)) * DAY)
}

/** Whole months: from the 31st to the 30th of the next month it isn't one yet. */
export function monthsBetween(from: Date, to: Date): number {
  if (to < from) return -monthsBetween(to, from)
  const months = (to.getFullYear() - from.getFullYear()) * 12 + to.getMonth() - from.getMonth()
  return to.getDate() < from.getDate() ? months - 1 : months
}

export const yearsBetween = (from: Date, to: Date) => Math.trunc(monthsBetween(from, to) / 12)
