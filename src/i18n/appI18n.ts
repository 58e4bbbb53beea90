import { createI18n } from './I18n'
import { deviceLocale } from './languages'

/** The app's own instance: in the device's language until somebody signs in. */
export const i18n = createI18n(deviceLocale.languageCode)
