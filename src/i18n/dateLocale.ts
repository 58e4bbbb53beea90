import type { Locale } from 'date-fns'
import { de } from 'date-fns/locale/de'
import { deAT } from 'date-fns/locale/de-AT'
import { enCA } from 'date-fns/locale/en-CA'
import { enGB } from 'date-fns/locale/en-GB'
import { enUS } from 'date-fns/locale/en-US'
import { enZA } from 'date-fns/locale/en-ZA'
import { es } from 'date-fns/locale/es'
import { fr } from 'date-fns/locale/fr'
import { frCA } from 'date-fns/locale/fr-CA'
import { frCH } from 'date-fns/locale/fr-CH'
import { it } from 'date-fns/locale/it'
import { itCH } from 'date-fns/locale/it-CH'
import { ja } from 'date-fns/locale/ja'
import { ko } from 'date-fns/locale/ko'
import { nl } from 'date-fns/locale/nl'
import { nlBE } from 'date-fns/locale/nl-BE'
import { pt } from 'date-fns/locale/pt'
import { ptBR } from 'date-fns/locale/pt-BR'
import { zhCN } from 'date-fns/locale/zh-CN'
import { setDefaultOptions } from 'date-fns/setDefaultOptions'

import type { Language } from './languages'

/** Some write the short date as "26-03-05", which may be any of three days. */
const withFullYear = (locale: Locale): Locale => ({
  ...locale,
  formatLong: {
    ...locale.formatLong,
    date: (options) => (options.width === 'short' ? 'yyyy-MM-dd' : locale.formatLong.date(options)),
  },
})

/** By the tags of their languages and regions. Each stands in a function, so that only the one in use is loaded. */
const LOCALES: Readonly<Record<string, () => Locale>> = {
  de: () => de,
  'de-AT': () => deAT,
  en: () => enUS,
  'en-CA': () => enCA,
  'en-GB': () => enGB,
  'en-US': () => enUS,
  'en-ZA': () => enZA,
  es: () => es,
  fr: () => fr,
  'fr-CA': () => withFullYear(frCA),
  'fr-CH': () => frCH,
  it: () => it,
  'it-CH': () => itCH,
  ja: () => ja,
  ko: () => ko,
  nl: () => nl,
  'nl-BE': () => nlBE,
  pt: () => pt,
  'pt-BR': () => ptBR,
  zh: () => withFullYear(zhCN),
} satisfies Record<Language, () => Locale> & Record<string, () => Locale>

/**
 * Takes a device's tag ("de-AT", "zh-Hant-TW"), or a catalogue's code with a region, if there is one ("zh_CN-DE"). Android
 * appends what its user prefers elsewhere: "en-US-u-mu-celsius".
 */
const dateLocaleOf = (tag: string) => {
  const [code = '', ...rest] = tag.replace(/-u-.*/, '').split(/[-_]/)
  const region = rest.at(-1)
  // The app speaks English to those whose language it doesn't know, but keeps to what is usual where they are.
  const language = Object.hasOwn(LOCALES, code) ? code : 'en'
  // English readers outside the countries above write the day first.
  const ofLanguage = language === 'en' && region ? 'en-GB' : language
  return (LOCALES[`${language}-${region}`] ?? LOCALES[ofLanguage])?.() ?? enUS
}

/** The language and the region's customs in which `format` of date-fns writes when it is told no other. */
export const setDateLocale = (tag: string) => setDefaultOptions({ locale: dateLocaleOf(tag) })
