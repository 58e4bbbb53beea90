/*
 * Puts a selection of dates into words, and holds the lists of units and weeks that the form
 * offers as well. `describeSelection` lets `readSelection` sort out the numbers and picks the
 * texts by the selection's type; only for selections with dates does it go back to the raw values.
 */
import type { DateSelection } from '@/api'
import { formatDate, type TranslationKey, type Translate } from '@/i18n'

import { datesOf, LastCustomPeriod, readSelection } from './dateChoice'

/** By their numbers: those of `LastPeriod`, and the days on which a week can start, from 1 for Sunday. */
export const UNITS: readonly TranslationKey[] = [
  'screens.create-report.days',
  'screens.create-report.weeks',
  'screens.create-report.months',
  'screens.create-report.years',
]
/**
 * The place is the day less 1: a start of 2 finds "mon-sun" at 1.
 */
export const WEEKS: readonly TranslationKey[] = [
  'screens.create-report.sun-sat',
  'screens.create-report.mon-sun',
  'screens.create-report.tues-mon',
  'screens.create-report.wed-tues',
  'screens.create-report.thurs-wed',
  'screens.create-report.fri-thurs',
  'screens.create-report.sat-fri',
]

/**
 * Types whose kind has one fixed text. A type that isn't here is described by its dates.
 */
const KINDS: Readonly<Record<string, TranslationKey>> = {
  historyselectionmodel: 'screens.create-report.all-history',
  allselectionmodel: 'screens.create-report.all-history-and-future',
  todayselectionmodel: 'screens.create-report.today',
  futureselectionmodel: 'screens.create-report.all-upcoming',
  periodselectionmodel: 'screens.create-report.last',
  specificdateperiodselectionmodel: 'screens.create-report.last-custom',
}

interface SelectionTexts {
  kind: string
  /** The days or the periods; none where the kind says it all. */
  dates: string[]
  /** How many entries count. */
  limit: string
}

/** A selection of dates in a few words each. */
export function describeSelection(selection: DateSelection, t: Translate, datePattern?: string): SelectionTexts {
  const { kind, maximumResults, numberOfPeriods, unit, customUnit, weekStart, monthStart } = readSelection(selection)
  const key = KINDS[selection.type]
  const limit =
    maximumResults === -1
      ? t('screens.create-report.all-within-dates')
      : t('screens.report-view.last-entry', { count: maximumResults, value: maximumResults })
  // A number of 3 with unit 1 gives "3 Weeks" in English; an empty number shows as 0.
  const periods = (of: number) => `${numberOfPeriods ?? 0} ${t(UNITS[of] ?? 'screens.create-report.years')}`

  if (!key) {
    // Read from the selection itself, because the choice puts a default in place of a date that
    // can't be read. Such a date becomes an empty text here and is left out, and the set keeps one
    // of two equal days.
    const days = datesOf(selection).map((date) => (date ? formatDate(date, datePattern) : ''))
    return {
      kind: t(kind === 'day' ? 'screens.create-report.day' : 'screens.create-report.date-range'),
      dates: [...new Set(days)].filter(Boolean),
      limit,
    }
  }
  if (selection.type === 'periodselectionmodel') return { kind: t(key), dates: [periods(unit)], limit }
  if (selection.type === 'specificdateperiodselectionmodel') {
    // The same field of the selection holds either start, and the unit decides which of the two
    // `readSelection` has filled.
    const start =
      customUnit === LastCustomPeriod.WEEKS
        ? t(WEEKS[weekStart - 1] ?? 'screens.create-report.sat-fri')
        : t('screens.create-report.month-starts-on', { index: monthStart })
    return { kind: t(key), dates: [periods(customUnit), start], limit }
  }
  return { kind: t(key), dates: [], limit }
}
