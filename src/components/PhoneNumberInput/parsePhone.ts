import type { PhoneRecord } from '@/api'

/** The kinds of phone numbers, as the server keeps them. It makes no difference between a landline and any other. */
export const PhoneTypes = { MOBILE: 1, OTHER: 4, FIXED_LINE: 4 } as const

const withoutPlus = (text: string) => text.replaceAll('+', '').trim()

/** Splits "+44 7911 123456" into what the server keeps. False for a text of a single group. */
export function parsePhone(text: string, type: number): PhoneRecord | false {
  const groups = text.trim().split(/(?<=\w)\s+/)
  if (!groups[0] || !groups[1]) return false

  const countryCode = /^\+\d/.test(groups[0]) ? withoutPlus(groups.shift() ?? '') : ''
  const [first = '', ...rest] = groups
  const national = first.length > 3 ? [first.slice(0, 3), first.slice(3), ...rest] : groups
  const [prefix = '', ...others] = national
  return { type, countryCode, prefix: withoutPlus(prefix), number: others.join(' ').trim() }
}
