import { isRecord } from './arguments.ts'
import { RpcException } from './refusals.ts'

export interface Period {
  start: number
  end: number
  /** Of each person's entries in these days only the last so many; -1 for all. */
  maximumResults: number
}

const day = (time: Date, shift = 0) => new Date(time.getFullYear(), time.getMonth(), time.getDate() + shift)
const endOf = (time: Date) => day(time, 1).getTime() - 1

/** "dd/MM/yyyy", directly followed by "HH:mm". */
const readMinute = (value: unknown) => {
  const [, date, month, year, ...time] = (/^(\d\d)\/(\d\d)\/(\d{4})(\d\d):(\d\d)$/.exec(String(value)) ?? []).map(
    Number,
  )
  if (date === undefined || month === undefined || year === undefined) {
    throw new RpcException('IllegalArgumentException', `"${String(value)}" is no day and time`)
  }
  return new Date(year, month - 1, date, ...time)
}

const [DAYS, WEEKS, MONTHS] = [0, 1, 2]

const before = (today: Date, period: number, count: number) => {
  if (period === DAYS) return day(today, -count)
  if (period === WEEKS) return day(today, -7 * count)
  const months = period === MONTHS ? count : 12 * count
  return new Date(today.getFullYear(), today.getMonth() - months, today.getDate())
}

/** The first day of the newest week or month that starts on the given day: 1 for Sunday, or the day of the month. */
const newestStart = (today: Date, period: number, index: number) => {
  if (period === WEEKS) return day(today, -((today.getDay() - (index - 1) + 7) % 7))
  const start = new Date(today.getFullYear(), today.getMonth(), index)
  return start > today ? new Date(today.getFullYear(), today.getMonth() - 1, index) : start
}

type Read = (value: Record<string, unknown>, now: Date) => [start: number, end: number]

const TYPES: Record<string, Read> = {
  allselectionmodel: () => [-Infinity, Infinity],
  historyselectionmodel: (_, now) => [-Infinity, endOf(now)],
  futureselectionmodel: (_, now) => [now.getTime(), Infinity],
  todayselectionmodel: (_, now) => [day(now).getTime(), endOf(now)],
  specificdaterangeselectionmodel: ({ start, finish }) => [
    day(new Date(Number(start))).getTime(),
    endOf(new Date(Number(finish))),
  ],
  specificdaterangestringselectionmodel: ({ start, finish }) => [
    day(readMinute(start)).getTime(),
    endOf(readMinute(finish)),
  ],
  periodselectionmodel: ({ period, numberOfPeriods }, now) => [
    before(day(now), Number(period), Number(numberOfPeriods)).getTime(),
    endOf(now),
  ],
  specificdateperiodselectionmodel: ({ period, numberOfPeriods, index }, now) => {
    const newest = newestStart(day(now), Number(period), Number(index))
    return [before(newest, Number(period), Number(numberOfPeriods) - 1).getTime(), endOf(now)]
  },
}

/** The days that a report covers. Without a choice they are all that have been. */
export const readPeriod = (selection: unknown, now = new Date()): Period => {
  const { type, value } = isRecord(selection) ? selection : { type: 'historyselectionmodel', value: {} }
  const read = TYPES[String(type)]
  if (!read) throw new RpcException('IllegalArgumentException', `There are no dates of the type "${String(type)}"`)
  const details = isRecord(value) ? value : {}
  const [start, end] = read(details, now)
  return { start, end, maximumResults: Number(details['maximumResults']) || -1 }
}
