import { parsePhoneNumberFromString } from 'libphonenumber-js/min'

import type { PhoneRecord } from '@/api'
import { findCountry, PhoneTypes } from '@/components'

/** The typed number as the server keeps it; null when there is no such number in the country. */
export function mobileRecord(text: string, country: string): PhoneRecord | null {
  const phone = parsePhoneNumberFromString(text, findCountry(country)?.code)
  if (!phone?.isValid()) return null
  const [, prefix = '', ...rest] = phone.formatInternational().split(' ')
  return { type: PhoneTypes.MOBILE, countryCode: phone.countryCallingCode, prefix, number: rest.join('') }
}
