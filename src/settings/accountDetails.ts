import { type AddressRecord, Sex, type UserRecord } from '@/api'
import { i18n, LANGUAGES } from '@/i18n'
import { isEmailAddress } from '@/session'

const PROPERTIES = [
  'username',
  'emailAddress',
  'firstName',
  'middleNames',
  'lastName',
  'knownAs',
  'dateOfBirth',
  'sex',
  'language',
  'addresses',
  'phoneNumbers',
  'avatarId',
] as const

/** What users can change of their own account, beside the password. Their user name stands with it. */
export type AccountDetails = Pick<UserRecord, (typeof PROPERTIES)[number]>

/** Without what the server has left empty. */
export const accountDetailsOf = (user: UserRecord) =>
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- each comes from the record under the same name
  Object.fromEntries(
    PROPERTIES.filter((name) => user[name] != null).map((name) => [name, user[name]]),
  ) as AccountDetails

/** The kinds by the numbers that the server has for them. */
export const ADDRESS_KINDS = ['primary', 'alternative', 'alternative-1', 'alternative-2'] as const
export const PHONE_KINDS = ['home', 'mobile', 'work', 'emergency', 'other'] as const

const joined = (parts: readonly (string | undefined)[], between: string) => parts.filter(Boolean).join(between)

export const describeAddress = ({ address, suburb, city, country, postcode }: AddressRecord) =>
  joined([address, joined([suburb, city], ', '), joined([country, postcode], ' ')], '\n')

type RequiredText =
  | 'date-of-birth'
  | 'email-address'
  | 'first-name'
  | 'language'
  | 'last-name'
  | 'phone.country-code'
  | 'phone.number'
  | 'sex'
  | 'type'

const required = (name: RequiredText) =>
  i18n.t('screens.profile.is-required', { fieldName: i18n.t(`screens.profile.${name}`) })

/** What keeps the server from taking them, by property. */
export function findAccountProblems(details: AccountDetails) {
  const { dateOfBirth, emailAddress, firstName, language, lastName, sex } = details
  const isLanguage = Object.values<string>(LANGUAGES).includes(language ?? '')
  return {
    ...(!firstName?.trim() && { firstName: required('first-name') }),
    ...(!lastName?.trim() && { lastName: required('last-name') }),
    ...(!dateOfBirth && { dateOfBirth: required('date-of-birth') }),
    ...(!(sex !== undefined && sex in Sex) && { sex: required('sex') }),
    ...(!isLanguage && { language: required('language') }),
    ...(!isEmailAddress(emailAddress ?? '') && {
      emailAddress: emailAddress ? i18n.t('screens.profile.email-error') : required('email-address'),
    }),
  }
}

/** As it is typed: the server splits the number. */
export interface TypedPhone {
  type?: number | undefined
  countryCode: string
  phoneNumber: string
}

export const findPhoneProblems = ({ type, countryCode, phoneNumber }: TypedPhone) => ({
  ...(!PHONE_KINDS[type ?? -1] && { type: required('type') }),
  ...(!countryCode && { countryCode: required('phone.country-code') }),
  ...(!phoneNumber.trim() && { phoneNumber: required('phone.number') }),
})

export const findAddressProblems = ({ type }: Partial<AddressRecord>) =>
  ADDRESS_KINDS[type ?? -1] ? {} : { type: required('type') }
