import { isValidPhoneNumber } from 'libphonenumber-js/min'

import type { PhoneRecord } from '@/api'
import { findCountry, parsePhone, PhoneTypes } from '@/components'

/** The typed number as the server keeps it; null when there is no such number in the country. */
export function mobileRecord(text: string, country: string): PhoneRecord | null {
  const phone = parsePhone(text, findCountry(country)?.callingCode ?? '', PhoneTypes.MOBILE)
  if (!phone) return null
  const number = phone.number.replaceAll(' ', '')
  return isValidPhoneNumber(`+${phone.countryCode}${phone.prefix}${number}`) ? { ...phone, number } : null
}
