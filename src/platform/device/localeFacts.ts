import { getCalendars, getLocales } from 'expo-localization'

/** How long what was read of the calendar counts, in milliseconds. To read it takes a browser several. */
const FRESH = 5000

/** Read again and again: the user can change them while the app runs. */
export class LocaleFacts {
  private calendar = { timeZone: 'UTC', uses24HourClock: true, until: 0 }

  get locales() {
    return getLocales().map((locale) => locale.languageTag)
  }

  get country() {
    return getLocales()[0].regionCode?.toUpperCase() ?? ''
  }

  get timeZone() {
    return this.readCalendar().timeZone
  }

  get uses24HourClock() {
    return this.readCalendar().uses24HourClock
  }

  private readCalendar() {
    if (this.calendar.until > Date.now()) return this.calendar
    const [{ timeZone, uses24hourClock }] = getCalendars()
    this.calendar = {
      timeZone: timeZone ?? 'UTC',
      // Browsers have no setting for it, only what is usual in their language.
      uses24HourClock:
        uses24hourClock ?? !new Intl.DateTimeFormat(undefined, { hour: 'numeric' }).resolvedOptions().hour12,
      until: Date.now() + FRESH,
    }
    return this.calendar
  }
}
