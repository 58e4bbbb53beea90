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
