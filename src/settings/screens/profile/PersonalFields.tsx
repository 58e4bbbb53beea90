/*
 * Inputs for the details of a user, all bound to a form that the caller owns. Each reads its value
 * and its error from the form by name and writes a change back under the same name, so none of
 * them keeps a copy. Dates and languages are shown differently from how they are stored, and are
 * converted on the way.
 */
import { format, isValid, parse } from 'date-fns'
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'

import { Sex } from '@/api'
import { ButtonGroup, DatePicker, Dropdown, LabeledInput, type TextAreaProps } from '@/components'
import { toDisplayDateFormat } from '@/forms/engine'
import type { FormState } from '@/forms/entry'
import { languageName, LANGUAGES, parseLanguage, useTranslation } from '@/i18n'
import { useAccounts, useUser } from '@/session'
import { useTheme } from '@/theme'

import type { AccountDetails } from '../../accountDetails'
import { ProfileText } from './ProfileText'

interface FieldProps {
  form: FormState<AccountDetails>
  readOnly: boolean
}

type TextName = 'username' | 'emailAddress' | 'firstName' | 'middleNames' | 'lastName' | 'knownAs'

/**
 * `TextField` looks up its label by the name of the value, so a name that is added to `TextName`
 * needs an entry here before the code compiles.
 */
const LABELS = {
  username: 'screens.profile.username',
  emailAddress: 'screens.profile.email-address',
  firstName: 'screens.profile.first-name',
  middleNames: 'screens.profile.middle-name',
  lastName: 'screens.profile.last-name',
  knownAs: 'screens.profile.known-as',
} as const

/** A text of the account that is typed. */
export const TextField = observer(({ name, form, ...input }: FieldProps & TextAreaProps & { name: TextName }) => {
  const { t } = useTranslation()
  // The caller's properties are spread first, so that they can't take the place of the value, the
  // error or the handler that come from the form.
  return (
    <ProfileText
      {...input}
      error={form.errors.get(name)}
      label={t(LABELS[name])}
      testID={`profile-${name}`}
      value={form.values[name]}
      onChangeText={(text) => form.setFieldValue(name, text)}
    />
  )
})

/** As the server keeps a calendar day. */
const DAY = 'yyyy-MM-dd'

export const DateOfBirthField = observer(({ form, readOnly }: FieldProps) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { currentAccount } = useAccounts()
  // This governs only what the picker shows. The form gets `DAY` whatever the account prefers.
  const pattern = currentAccount?.preferredDateFormat
  // Parsing by the pattern gives midnight in local time, so '2001-02-03' stays the 3rd. `new
  // Date('2001-02-03')` would be midnight in UTC, which is still the 2nd west of it. Text that
  // doesn't fit the pattern gives an invalid date, for which the picker gets `undefined`.
  const date = parse(form.values.dateOfBirth ?? '', DAY, new Date())
  return (
    <LabeledInput
      error={form.errors.get('dateOfBirth')}
      label={t('screens.profile.date-of-birth')}
      style={applyStyle('py-2')}
    >
      <DatePicker
        date={isValid(date) ? date : undefined}
        format={pattern ? toDisplayDateFormat(pattern) : undefined}
        readOnly={readOnly}
        onDateChange={(day) => form.setFieldValue('dateOfBirth', format(day, DAY))}
      />
    </LabeledInput>
  )
})

/**
 * The buttons come in this order.
 */
const SEXES = [
  [Sex.MALE, 'screens.profile.sex-male'],
  [Sex.FEMALE, 'screens.profile.sex-female'],
  [Sex.UNSPECIFIED, 'screens.profile.sex-unspecified'],
] as const

export const SexField = observer(({ form, readOnly }: FieldProps) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  return (
    <LabeledInput error={form.errors.get('sex')} label={t('screens.profile.sex')} style={applyStyle('py-2')}>
      <ButtonGroup
        aria-label={t('screens.profile.sex')}
        buttons={SEXES.map(([sex, text]) => ({
          enabled: form.values.sex === sex,
          text: t(text),
          // Pressing the chosen button sets the same value again, so a choice can be changed here
          // but not taken back.
          onPress: () => form.setFieldValue('sex', sex),
        }))}
        disabled={readOnly}
      />
    </LabeledInput>
  )
})

/** Each language by its own name, and by the one that the user knows it by. */
function languageOptions(usersLanguage: string | undefined) {
  return Object.entries(LANGUAGES).map(([code, value]) => {
    // For a user of English, German would be 'Deutsch' with 'German' as its second name. English
    // would have the same name twice, so the second is left out.
    const [label, subLabel] = [languageName(value, code), languageName(value, parseLanguage(usersLanguage))]
    return { value, label, subLabel: subLabel === label ? undefined : subLabel }
  })
}

export const LanguageField = observer(({ form, readOnly }: FieldProps) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const usersLanguage = useUser().user?.language
  // The second names follow the language of the user's record, not the one chosen in the form, so
  // the list stays as it is while somebody chooses. It is only built again when the record's
  // language changes.
  const options = useMemo(() => languageOptions(usersLanguage), [usersLanguage])
  return (
    <LabeledInput error={form.errors.get('language')} label={t('screens.profile.language')} style={applyStyle('py-2')}>
      <Dropdown
        hasError={form.errors.has('language')}
        name="language"
        options={options}
        readOnly={readOnly}
        value={form.values.language}
        onChange={(language) => form.setFieldValue('language', language)}
      />
    </LabeledInput>
  )
})
