import {
  addDays,
  addMonths,
  addYears,
  eachDayOfInterval,
  endOfMonth,
  endOfWeek,
  format,
  startOfDay,
  startOfMonth,
  startOfWeek,
  startOfYear,
} from 'date-fns'

import { formatDateParts } from '@/i18n'

/** The days, months or years among which a date is picked, a page at a time. */
interface DatePages {
  columns: number
  /** What stands on the page of a date: the start of each day, month or year. */
  datesWith: (date: Date) => Date[]
  /** Of the page on which a date stands. */
  nameOf: (date: Date) => string
  turn: (date: Date, pages: number) => Date
  add: (date: Date, count: number) => Date
  startOf: (date: Date) => Date
  text: string
  spokenText: (date: Date) => string
}

const YEARS = 20
const firstYearWith = (date: Date) => date.getFullYear() - (date.getFullYear() % YEARS)

export const nameOfMonth = (date: Date) => formatDateParts(date, { month: 'long', year: 'numeric' })
export const nameOfYear = (date: Date) => formatDateParts(date, { year: 'numeric' })

/** Weeks begin on Sunday in every language. */
const WEEK = { weekStartsOn: 0 } as const

const day: DatePages = {
  columns: 7,
  datesWith: (date) =>
    eachDayOfInterval({ start: startOfWeek(startOfMonth(date), WEEK), end: endOfWeek(endOfMonth(date), WEEK) }),
  nameOf: nameOfMonth,
  turn: addMonths,
  add: addDays,
  startOf: startOfDay,
  text: 'd',
  spokenText: (date) => format(date, 'PPPP'),
}

const month: DatePages = {
  columns: 3,
  datesWith: (date) => Array.from({ length: 12 }, (_, index) => new Date(date.getFullYear(), index, 1)),
  nameOf: nameOfYear,
  turn: addYears,
  add: addMonths,
  startOf: startOfMonth,
  text: 'LLL',
  spokenText: nameOfMonth,
}

const year: DatePages = {
  columns: 4,
  datesWith: (date) => Array.from({ length: YEARS }, (_, index) => new Date(firstYearWith(date) + index, 0, 1)),
  nameOf: (date) => `${firstYearWith(date)} – ${firstYearWith(date) + YEARS - 1}`,
  turn: (date, pages) => addYears(date, pages * YEARS),
  add: addYears,
  startOf: startOfYear,
  text: 'yyyy',
  spokenText: nameOfYear,
}

export const DATE_PAGES = { day, month, year }

export type PageUnit = keyof typeof DATE_PAGES
