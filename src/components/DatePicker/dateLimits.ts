import { DATE_PAGES, type PageUnit } from './datePages'

export interface DateLimits {
  /** The first day that can be picked. */
  minDate?: Date | undefined
  /** The last day that can be picked. */
  maxDate?: Date | undefined
}

/** Whether no day of the day, month or year that begins at a date can be picked. */
export const isOff = (start: Date, { minDate, maxDate }: DateLimits, unit: PageUnit = 'day') =>
  Boolean((minDate && DATE_PAGES[unit].add(start, 1) <= minDate) || (maxDate && start > maxDate))

/** The date itself, or the nearest one that can be picked. */
export const within = (date: Date, limits: DateLimits) => {
  if (!isOff(DATE_PAGES.day.startOf(date), limits)) return date
  return (limits.minDate && date < limits.minDate ? limits.minDate : limits.maxDate) ?? date
}
