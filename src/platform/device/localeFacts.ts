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
    // Browsers have no setting for it, only what is usual in their language.
    return (
      getCalendars()[0].uses24hourClock ??
      !new Intl.DateTimeFormat(undefined, { hour: 'numeric' }).resolvedOptions().hour12
    )
  }
}
