import { format, isSameDay, isValid, parse, subMonths } from 'date-fns'

import { type DateSelection, readNumber, readRecord } from '@/api'

/** How the user says which dates a report covers. */
export type SelectionType = 'dateRange' | 'day' | 'periodOfTime'

export type Period = 'All History' | 'All History and Future' | 'All Upcoming' | 'Last' | 'Last Custom'

/** Numbers that the server knows. */
const LastPeriod = { DAYS: 0, WEEKS: 1, MONTHS: 2, YEARS: 3 } as const
export const LastCustomPeriod = { WEEKS: 1, MONTHS: 2 } as const

/** All that the form holds. What the chosen kind doesn't ask for is kept for going back to it. */
export interface DateChoice {
  kind: SelectionType
  from: Date
  to: Date
  /** The last entries of each person; -1 for all. */
  maximumResults: number
  period: Period
  /** Of "Last". */
  unit: number
  /** Null while its input is empty. */
  numberOfPeriods: number | null
  /** Of "Last Custom": weeks that start on the same day of the week (1 for Sunday), or months on the same day. */
  customUnit: number
  weekStart: number
  monthStart: number
}

export const startingChoice = (now = new Date()): DateChoice => ({
  kind: 'dateRange',
  from: subMonths(now, 1),
  to: now,
  maximumResults: -1,
  period: 'All History',
  unit: LastPeriod.DAYS,
  numberOfPeriods: 1,
  customUnit: LastCustomPeriod.WEEKS,
  weekStart: 1,
  monthStart: 1,
})

/** The server's way to write a moment, in the device's time zone. */
const MOMENT = 'dd/MM/yyyyHH:mm'
const momentText = (time: Date) => format(time, MOMENT)

const readMoment = (value: unknown) => {
  const time = typeof value === 'string' ? parse(value, MOMENT, new Date()) : undefined
  return time && isValid(time) ? time : undefined
}

const readTime = (value: unknown) => {
  const time = readNumber(value)
  return time ? new Date(time) : undefined
}

const rangeOf = (start: Date | undefined, finish: Date | undefined): Partial<DateChoice> => ({
  kind: start?.getTime() === finish?.getTime() ? 'day' : 'dateRange',
  ...(start && { from: start }),
  ...(finish && { to: finish }),
})

const periodOf = (period: Period): Partial<DateChoice> => ({ kind: 'periodOfTime', period })

interface Value {
  start: unknown
  finish: unknown
  period: unknown
  numberOfPeriods: unknown
  index: unknown
  maximumResults: unknown
}

/** The days of a selection with dates. */
export const datesOf = ({ type, value }: DateSelection): [start: Date | undefined, finish: Date | undefined] => {
  const { start, finish } = readRecord<Value>(value)
  const read = type === 'specificdaterangeselectionmodel' ? readTime : readMoment
  return [read(start), read(finish)]
}

const READERS: Readonly<Record<string, (selection: DateSelection) => Partial<DateChoice>>> = {
  historyselectionmodel: () => periodOf('All History'),
  allselectionmodel: () => periodOf('All History and Future'),
  futureselectionmodel: () => periodOf('All Upcoming'),
  todayselectionmodel: () => ({ kind: 'day', from: new Date(), to: new Date() }),
  specificdaterangeselectionmodel: (selection) => rangeOf(...datesOf(selection)),
  specificdaterangestringselectionmodel: (selection) => rangeOf(...datesOf(selection)),
  periodselectionmodel({ value }) {
    const { period, numberOfPeriods } = readRecord<Value>(value)
    return {
      ...periodOf('Last'),
      unit: readNumber(period) ?? LastPeriod.DAYS,
      numberOfPeriods: readNumber(numberOfPeriods) || null,
    }
  },
  specificdateperiodselectionmodel({ value }) {
    const { period, numberOfPeriods, index } = readRecord<Value>(value)
    const customUnit = readNumber(period) ?? LastCustomPeriod.WEEKS
    const start = readNumber(index) || 1
    return {
      ...periodOf('Last Custom'),
      customUnit,
      numberOfPeriods: readNumber(numberOfPeriods) || null,
      ...(customUnit === LastCustomPeriod.WEEKS ? { weekStart: start } : { monthStart: start }),
    }
  },
}

/** What a selection says; what it doesn't say stays as it is in the choice. */
export function readSelection(selection: DateSelection | undefined, choice = startingChoice()): DateChoice {
  if (!selection) return choice
  const maximumResults = readNumber(readRecord<Value>(selection.value).maximumResults) || choice.maximumResults
  return { ...choice, maximumResults, ...READERS[selection.type]?.(selection) }
}

const range = (start: Date, finish: Date, maximumResults: number): DateSelection => ({
  type: 'specificdaterangestringselectionmodel',
  value: { start: momentText(start), finish: momentText(finish), maximumResults },
})

const BY_PERIOD: Readonly<Record<Period, (choice: DateChoice) => DateSelection>> = {
  'All History': ({ maximumResults }) => ({ type: 'historyselectionmodel', value: { maximumResults } }),
  'All History and Future': ({ maximumResults }) => ({ type: 'allselectionmodel', value: { maximumResults } }),
  'All Upcoming': ({ maximumResults }) => ({ type: 'futureselectionmodel', value: { maximumResults } }),
  Last: ({ unit, numberOfPeriods, maximumResults }) => ({
    type: 'periodselectionmodel',
    value: { period: unit, numberOfPeriods: numberOfPeriods ?? 0, maximumResults },
  }),
  'Last Custom': ({ customUnit, weekStart, monthStart, numberOfPeriods, maximumResults }) => ({
    type: 'specificdateperiodselectionmodel',
    value: {
      index: customUnit === LastCustomPeriod.WEEKS ? weekStart : monthStart,
      period: customUnit,
      numberOfPeriods: numberOfPeriods ?? 0,
      maximumResults,
    },
  }),
}

/** The choice as the server wants it. */
export function selectionOf(choice: DateChoice): DateSelection {
  const { kind, from, to, maximumResults, period } = choice
  if (kind === 'periodOfTime') return BY_PERIOD[period](choice)
  if (kind === 'dateRange') return range(from, to, maximumResults)
  // A saved report of today is about another day tomorrow.
  if (isSameDay(from, new Date())) return { type: 'todayselectionmodel', value: { maximumResults } }
  return range(from, from, maximumResults)
}

/** A whole number above 0, however it is typed. Nothing for any other text. */
export function readCount(text: string) {
  const count = Number(text)
  return Number.isInteger(count) && count > 0 && /^\d+(\.0*)?$/.test(text.trim()) ? count : undefined
}
