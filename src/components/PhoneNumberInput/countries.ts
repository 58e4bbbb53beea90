import { type CountryCode, getCountries, getCountryCallingCode, isSupportedCountry } from 'libphonenumber-js/min'
import metadata from 'libphonenumber-js/min/metadata'

import { displayNames, matcherOf } from '@/i18n'
import { device } from '@/platform/device'

export interface Country {
  /** Two letters, upper case. */
  code: CountryCode
  /** Digits without "+". */
  callingCode: string
}

export interface NamedCountry extends Country {
  name: string
}

/** Nothing for a code that no country with phone numbers has. */
export const findCountry = (code: string | undefined): Country | undefined =>
  code && isSupportedCountry(code) ? { callingCode: getCountryCallingCode(code), code } : undefined

/** Several countries share a calling code. */
export const mainCountryOf = (callingCode: string): CountryCode | undefined =>
  metadata.country_calling_codes[callingCode]?.[0]

/** All countries by their names in a language, the device's own first. */
export function listCountries(language = 'en'): NamedCountry[] {
  const names = displayNames(language, 'region')
  // One for the whole list: on phones, each `localeCompare` would make its own.
  const { compare } = new Intl.Collator(names.resolvedOptions().locale)
  return getCountries()
    .map((code) => ({ callingCode: getCountryCallingCode(code), code, name: names.of(code) ?? code }))
    .toSorted(
      (one, other) =>
        Number(other.code === device.country) - Number(one.code === device.country) || compare(one.name, other.name),
    )
}

/** By their names, or by the beginning of their calling code. */
export function filterCountries(countries: readonly NamedCountry[], text: string) {
  const matches = matcherOf(text)
  const code = text.trim().replace(/^\+/, '')
  return countries.filter(({ name, callingCode }) => callingCode.startsWith(code) || matches(name))
}
