import { reaction } from 'mobx'

import { device } from '@/platform/device'

import { setDateLocale } from './dateLocale'
import { createI18n } from './I18n'
import { deviceLocale, LANGUAGES } from './languages'
import { tellLanguage } from './localeSupport'

/** The app's own instance: in the device's language until somebody signs in. Dates are written in its language, too. */
export const i18n = createI18n(deviceLocale.languageCode)

reaction(
  () => i18n.language,
  (language = '') => {
    // What has no texts here is written in English.
    tellLanguage(Object.hasOwn(LANGUAGES, language) ? language.replace('_', '-') : 'en')
    const isDeviceLanguage = language === undefined || language === deviceLocale.languageCode
    // The profile names no region, the device does: 3 April is 4/3 in one country and 3/4 in another.
    setDateLocale(isDeviceLanguage ? deviceLocale.languageTag : `${language}-${device.country}`)
  },
  { fireImmediately: true },
)
