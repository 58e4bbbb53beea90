import type { Language } from './languages'

/** What the phones' script engine lacks. It has dates, numbers, sorting and canonical names of its own. */
const FACILITIES = {
  // The plain polyfills try the engine out first, which takes long on small phones.
  Locale: () => void require('@formatjs/intl-locale/polyfill-force.js'),
  PluralRules() {
    require('@formatjs/intl-pluralrules/polyfill-force.js')
    require('@formatjs/intl-pluralrules/locale-data/en.js')
  },
  DisplayNames() {
    require('@formatjs/intl-displaynames/polyfill-force.js')
    require('@formatjs/intl-displaynames/locale-data/en.js')
  },
}

/** What the languages of the app call countries and the like; English comes with the facility. */
const NAMES: Readonly<Record<string, () => void>> = {
  de: () => void require('@formatjs/intl-displaynames/locale-data/de.js'),
  es: () => void require('@formatjs/intl-displaynames/locale-data/es.js'),
  fr: () => void require('@formatjs/intl-displaynames/locale-data/fr.js'),
  it: () => void require('@formatjs/intl-displaynames/locale-data/it.js'),
  ja: () => void require('@formatjs/intl-displaynames/locale-data/ja.js'),
  ko: () => void require('@formatjs/intl-displaynames/locale-data/ko.js'),
  nl: () => void require('@formatjs/intl-displaynames/locale-data/nl.js'),
  pt: () => void require('@formatjs/intl-displaynames/locale-data/pt-PT.js'),
  zh: () => void require('@formatjs/intl-displaynames/locale-data/zh.js'),
} satisfies Record<Exclude<Language, 'en'>, () => void>

/** Teaches the `Intl.DisplayNames` that was added here the names of a language, given by its tag. */
export function loadNames(tag: string) {
  const [language = ''] = tag.split('-')
  if ('polyfilled' in Intl.DisplayNames && Object.hasOwn(NAMES, language)) NAMES[language]?.()
}

/**
 * Adds the standard locale facilities that the engine lacks. They build on each other, and are loaded when one is first
 * asked for: that takes as long as the whole sign-in screen, which needs none of them.
 */
export function installLocaleSupport() {
  const missing = Object.entries(FACILITIES).filter(([name]) => !(name in Intl))
  const load = () => {
    for (const [name] of missing) Reflect.deleteProperty(Intl, name)
    for (const [, loadOne] of missing) loadOne()
  }
  for (const [name] of missing) {
    Object.defineProperty(Intl, name, {
      configurable: true,
      get() {
        load()
        return Reflect.get(Intl, name)
      },
    })
  }
}

/** Phones read apps with the voice of their own language. */
export function tellLanguage(_tag: string) {}
