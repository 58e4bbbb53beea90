import { addMinutes, format, isSameDay, isValid, parse, parseISO, set, startOfMinute, subMinutes } from 'date-fns'

/** Entries carry days and times as texts, which mean the same day and clock time wherever they are read. */
const DAY_FORMAT = 'dd/MM/yyyy'
const TIME_FORMAT = 'HH:mm'
export const FULL_DATE_TIME_FORMAT = 'dd/MM/yyyyHH:mm'
export const FULL_DATE_TIME_MS_FORMAT = 'dd/MM/yyyyHH:mm:ss:SSS'

export function formatIntoDateAndStartTime(time: Date) {
  return [format(time, DAY_FORMAT), format(time, TIME_FORMAT)] as const
}

/** An entry ends on the day on which it starts: the finish's clock time on the start's day. */
export function getDateWithSetTime(start: Date, finish: Date) {
  return new Date(
    start.getFullYear(),
    start.getMonth(),
    start.getDate(),
    finish.getHours(),
    finish.getMinutes(),
    finish.getSeconds(),
    finish.getMilliseconds(),
  )
}

export function atTime(day: Date | number, hours: number, minutes = 0) {
  return set(day, { hours, minutes, seconds: 0, milliseconds: 0 })
}

/** The milliseconds of a day's noon. */
export function getMiddayUnix(day = new Date()) {
  return String(atTime(day, 12).getTime())
}

/** Moves a time up to the next quarter hour; seconds are cut first, so 10:00:40 stays 10:00. */
export function nextQuarter(time: Date) {
  return onDayOf(time, addMinutes(startOfMinute(time), (60 - time.getMinutes()) % 15))
}

const QUARTER_HOUR = 15 * 60_000

/** The quarter hour at which an entry that is made at this time starts. */
export function nearestQuarter(time: Date) {
  return onDayOf(time, new Date(Math.round(time.getTime() / QUARTER_HOUR) * QUARTER_HOUR))
}

/** An entry counts for the day on which it starts, so no rounding leads to the next one. */
const onDayOf = (time: Date, quarter: Date) => (isSameDay(time, quarter) ? quarter : atTime(time, 23, 45))

/** The moment when clocks here show the same as clocks `minutesBehindUTC` do at the given time. */
export function sameClockHere(time: number, minutesBehindUTC: number) {
  // Also in the hour that comes twice when the clocks go back.
  if (new Date(time).getTimezoneOffset() === minutesBehindUTC) return new Date(time)
  const there = subMinutes(time, minutesBehindUTC)
  return isValid(there) ? parseISO(there.toISOString().slice(0, -1)) : there
}

/** Servers write date formats in tokens of their own: "DD/MM/YYYY" is shown as "dd/LL/yyyy". */
export function toDisplayDateFormat(pattern: string) {
  return pattern.replace('DD', 'dd').replace('MMM', 'LLL').replaceAll('Y', 'y').replace('A', 'a').replace('MM', 'LL')
}

export function parseTime(text: string, pattern: string) {
  const time = parse(text, pattern, 0)
  return isValid(time) ? time : undefined
}

/** Moves a time by the offset between the device's clock and the server's. */
export function toKelvoraTime<Time>({ timestamp, offset }: { timestamp: Time; offset?: number | string | undefined }) {
  const shifted = Number(timestamp) + Number(offset ?? 0)
  if (!Number.isNaN(shifted)) return shifted
  console.warn('Invalid input: timestamp or offset could not be converted to a number')
  return timestamp
}
