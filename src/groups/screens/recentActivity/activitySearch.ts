import { addMonths, endOfDay, startOfDay, subMonths } from 'date-fns'

import type { FormSummary } from '@/forms/engine'

import type { EventSummaryItem, Period } from '../../EventSummaryStore'

/** What the list shows. */
export interface ActivitySearch {
  /** Null for the last month, whatever day it is: the app may stay open for weeks. */
  period: Period | null
  /** "All", or the id of a form. */
  formFilter: string
}

export const ALL_FORMS = 'All'
export const NO_SEARCH: ActivitySearch = { period: null, formFilter: ALL_FORMS }

export const periodOf = ({ period }: ActivitySearch): Period =>
  period ?? { start: startOfDay(subMonths(new Date(), 1)), finish: endOfDay(new Date()) }

/** Another first day brings the last one along. */
export const startingAt = (start: Date): Period => ({ start, finish: addMonths(start, 1) })

interface Match extends Pick<ActivitySearch, 'formFilter'> {
  forms: readonly FormSummary[]
  /** Leaves out the entries of forms that the organisation keeps out of calendars. */
  onlyCalendarForms: boolean
}

export const matchingEntries = (
  entries: readonly EventSummaryItem[],
  { formFilter, forms, onlyCalendarForms }: Match,
) =>
  entries.filter(({ formId }) => {
    if (formFilter !== ALL_FORMS && String(formId) !== formFilter) return false
    if (!onlyCalendarForms) return true
    const form = forms.find(({ id }) => id === formId)
    return form !== undefined && form['showEventInCalendar'] !== false
  })
