import { type Locale, setDefaultOptions } from 'date-fns'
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

/** Some write the short date as "26-03-05", which may be any of three days. */
const withFullYear = (locale: Locale): Locale => ({
  ...locale,
  formatLong: {
    ...locale.formatLong,
    date: (options) => (options.width === 'short' ? 'yyyy-MM-dd' : locale.formatLong.date(options)),
  },
})

const REGIONS = new Map(
  [deAT, enCA, enGB, enUS, enZA, withFullYear(frCA), frCH, itCH, nlBE, ptBR].map((locale) => [locale.code, locale]),
)
const LANGUAGES = new Map(Object.entries({ de, en: enUS, es, fr, it, ja, ko, nl, pt, zh: withFullYear(zhCN) }))

/** Takes a device's tag ("de-AT", "zh-Hant-TW") or a catalogue's code ("zh_CN"). */
const dateLocaleOf = (tag: string) => {
  const [code = '', ...rest] = tag.split(/[-_]/)
  const region = rest.at(-1)
  // The app speaks English to those whose language it doesn't know, but keeps to what is usual where they are.
  const language = LANGUAGES.has(code) ? code : 'en'
  // English readers outside the countries above write the day first.
  const ofLanguage = language === 'en' && region ? enGB : LANGUAGES.get(language)
  return REGIONS.get(`${language}-${region}`) ?? ofLanguage ?? enUS
}

/** The language and the region's customs in which `format` of date-fns writes when it is told no other. */
export const setDateLocale = (tag: string) => setDefaultOptions({ locale: dateLocaleOf(tag) })
