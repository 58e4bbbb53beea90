import { getCalendars, getLocales } from 'expo-localization'

/** Read at each use: the user can change them while the app runs. */
export class LocaleFacts {
  get locales() {
    return getLocales().map((locale) => locale.languageTag)
  }

  get country() {
    return getLocales()[0].regionCode?.toUpperCase() ?? ''
  }

  get timeZone() {
    return getCalendars()[0].timeZone ?? 'UTC'
  }

  get uses24HourClock() {
    return getCalendars()[0].uses24hourClock ?? true
  }
}
