import { parsePhoneNumberFromString } from 'libphonenumber-js/min'

import type { PhoneRecord } from '@/api'

import { mainCountryOf } from './countries'

/** The kinds of phone numbers, as the server keeps them. It makes no difference between a landline and any other. */
export const PhoneTypes = { MOBILE: 1, OTHER: 4, FIXED_LINE: 4 } as const

/**
 * A typed number as the server keeps it: without the 0 that only counts inside its country. People abroad type the whole
 * number. Null when no number there has so many digits.
 */
export function parsePhone(text: string, callingCode: string, type: number): PhoneRecord | null {
  const phone = parsePhoneNumberFromString(text, mainCountryOf(callingCode))
  if (!phone?.isPossible()) return null
  const [, first = '', ...rest] = phone.formatInternational().split(' ')
  const isWhole = rest.length === 0
  return {
    type,
    countryCode: phone.countryCallingCode,
    prefix: isWhole ? first.slice(0, 3) : first,
    number: isWhole ? first.slice(3) : rest.join(' '),
  }
}

/** Some records still have the 0, and nobody could call them so. */
export function phoneText({ countryCode, prefix, number }: PhoneRecord) {
  const text = [countryCode && `+${countryCode}`, prefix, number].filter(Boolean).join(' ')
  const phone = parsePhoneNumberFromString(text)
  return phone?.isValid() && phone.number !== text.replaceAll(' ', '') ? phone.formatInternational() : text
}
