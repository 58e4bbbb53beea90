import { AppConfig } from '@/config'
import { device } from '@/platform/device'

/** The languages of the app, by the codes of their catalogues. Profiles name a language in English. */
export const LANGUAGES = {
  en: 'English',
  nl: 'Dutch',
  fr: 'French',
  es: 'Spanish',
  de: 'German',
  ko: 'Korean',
  ja: 'Japanese',
  it: 'Italian',
  pt: 'Portuguese',
  zh_CN: 'Simplified Chinese',
} as const

export type LanguageCode = keyof typeof LANGUAGES

type WithoutRegion<Code> = Code extends `${infer Plain}_${string}` ? Plain : Code

/** As tags begin with it: "zh" for the catalogue "zh_CN". */
export type Language = WithoutRegion<LanguageCode>

const isLocaleSupported = (code: string): code is LanguageCode => Object.hasOwn(LANGUAGES, code)

/** The code of a language that a profile names; English for a name that the app doesn't know. */
export const parseLanguage = (name?: string): LanguageCode =>
  Object.keys(LANGUAGES)
    .filter(isLocaleSupported)
    .find((code) => LANGUAGES[code] === name) ?? AppConfig.DEFAULT_LANGUAGE

const languageTag = device.locales[0] ?? AppConfig.DEFAULT_LOCALE

/** The device's preferred language when the app started. */
export const deviceLocale = { languageTag, languageCode: languageTag.split('-')[0] ?? AppConfig.DEFAULT_LANGUAGE }
