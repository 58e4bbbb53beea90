import { format, isValid } from 'date-fns'

import { logFailure } from '@/api'

const SHORT_DATE = 'P'

/** In the language of the app. Nothing for a date that isn't one; a pattern that can't be used gives the short date. */
export function formatDate(date: Date | number, pattern: string = SHORT_DATE) {
  if (!isValid(date)) return ''
  try {
    return format(date, pattern)
  } catch (error) {
    logFailure(`The date format "${pattern}"`, error)
    return format(date, SHORT_DATE)
  }
}
