import { parseISO } from 'date-fns'

import type { PhoneRecord, UserRecord } from '@/api'
import { phoneText } from '@/components'
import { formatDate, languageName, type Translate } from '@/i18n'

/** A line of a person's page. */
export interface ProfileField {
  label: string
  value: string
  /** What a tap opens. */
  address?: string
  /** What a long press copies, and what the person then reads. */
  copy?: { text: string; notice: string }
}

/** By the server's number, which some servers write as a text. */
const SEXES: Readonly<Record<string, 'male' | 'female'>> = { 0: 'male', 1: 'female' }

/** By the server's number for the kind of phone. */
const PHONES = ['phone-home', 'phone-mobile', 'phone-work', 'phone-emergency', 'phone-other'] as const

/** Written as all dates of the site are, or as the server has it when that is no date. */
const birthday = (text: string, dateFormat: string | undefined) => formatDate(parseISO(text), dateFormat) || text

export function profileFields(person: UserRecord, t: Translate, dateFormat?: string): ProfileField[] {
  const { emailAddress: email } = person
  const sex = SEXES[String(person.sex)]
  return [
    { label: t('screens.athlete-profile.username'), value: person.username },
    {
      label: t('screens.athlete-profile.email'),
      value: email ?? '',
      ...(email && {
        address: `mailto:${email}`,
        copy: { text: email, notice: t('screens.athlete-profile.email-copied') },
      }),
    },
    { label: t('screens.athlete-profile.first-name'), value: person.firstName ?? '' },
    { label: t('screens.athlete-profile.middle-name'), value: person.middleNames ?? '' },
    { label: t('screens.athlete-profile.last-name'), value: person.lastName ?? '' },
    { label: t('screens.athlete-profile.known-as'), value: person.knownAs ?? '' },
    { label: t('screens.athlete-profile.sex'), value: sex ? t(`screens.athlete-profile.${sex}`) : '' },
    { label: t('screens.athlete-profile.birthday'), value: birthday(person.dateOfBirth ?? '', dateFormat) },
    { label: t('screens.athlete-profile.language'), value: languageName(person.language ?? '') },
    ...(person.phoneNumbers ?? []).flatMap((phone) => phoneField(phone, t)),
  ]
}

/** Nothing for a record without a number to show. */
function phoneField(phone: PhoneRecord, t: Translate): ProfileField[] {
  const kind = PHONES[phone.type]
  const value = phoneText(phone)
  if (!value) return []
  return [
    {
      label: kind ? t(`screens.athlete-profile.${kind}`) : '',
      value,
      address: `tel:${value.replaceAll(/\s/g, '')}`,
      ...(phone.number && {
        copy: { text: value.replaceAll(/[+\s]/g, ''), notice: t('screens.athlete-profile.phone-copied') },
      }),
    },
  ]
}
