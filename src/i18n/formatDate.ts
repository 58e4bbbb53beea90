import { format, getDefaultOptions, isValid } from 'date-fns'

import { logFailure } from '@/api'
import { device } from '@/platform/device'

const SHORT_DATE = 'P'

/** Without a letter, a pattern would show the same for every date. */
export const isDatePattern = (pattern: string | null | undefined) => /[a-z]/i.test(pattern ?? '')

/** In the language of the app. Nothing for a date that isn't one; a pattern that can't be used gives the short date. */
export function formatDate(date: Date | number, pattern: string = SHORT_DATE) {
  if (!isValid(date)) return ''
  if (!isDatePattern(pattern)) return format(date, SHORT_DATE)
  try {
    return format(date, pattern)
  } catch (error) {
    logFailure(`The date format "${pattern}"`, error)
    return format(date, SHORT_DATE)
  }
}

/** Parts of a date in the order of the language: "March 2026", "marzo de 2026", "2026年3月". */
export const formatDateParts = (date: Date | number, parts: Intl.DateTimeFormatOptions) =>
  isValid(date) ? new Intl.DateTimeFormat(getDefaultOptions().locale?.code, parts).format(date) : ''

/** A date without its year: "January 01", "01. Januar", "1月01日". */
export const formatMonthAndDay = (date: Date | number) => formatDateParts(date, { day: '2-digit', month: 'long' })

const TWELVE_HOURS = 'h:mm a'
/** By the tags of the languages that say first which half of the day it is. */
const HALF_DAY_FIRST: Readonly<Record<string, string>> = { ja: 'ah:mm', ko: 'a h:mm', 'zh-CN': 'ah:mm' }
const twelveHours = () => HALF_DAY_FIRST[getDefaultOptions().locale?.code ?? ''] ?? TWELVE_HOURS

/** A clock time as the device writes it, unless told otherwise: English has 12 hours in some places and 24 in others. */
export const formatTime = (time: Date | number, is24hr = device.uses24HourClock) =>
  formatDate(time, is24hr ? 'HH:mm' : twelveHours())

/** Of an entry, from its start to its end. */
export const formatTimes = (start: Date | number, finish: Date | number) =>
  `${formatTime(start)} - ${formatTime(finish)}`
