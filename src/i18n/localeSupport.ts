/**
 * Adds what the phones' script engine lacks of the standard locale facilities. It has dates, numbers, sorting and
 * canonical names of its own; an engine with all of them loads nothing here.
 */
export function installLocaleSupport() {
  // The plain polyfills try the engine out first, which takes long on small phones.
  if (!('Locale' in Intl)) require('@formatjs/intl-locale/polyfill-force.js')
  if (!('PluralRules' in Intl)) {
    require('@formatjs/intl-pluralrules/polyfill-force.js')
    require('@formatjs/intl-pluralrules/locale-data/en.js')
  }
  if (!('DisplayNames' in Intl)) {
    require('@formatjs/intl-displaynames/polyfill-force.js')
    require('@formatjs/intl-displaynames/locale-data/en.js')
  }
}
