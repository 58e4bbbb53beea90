/*
 * Shows the form in which one phone number is added or changed. The prefix and the number of a
 * record are joined into one text for typing, and on saving `parsePhone` makes a phone of that
 * text, the calling code and the type. A text can pass the form's check and still not be parsed,
 * so there are two sources of errors, which share one message at the number.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { View } from 'react-native'

import type { PhoneRecord } from '@/api'
import { Button, Dropdown, findCountry, LabeledInput, mainCountryOf, parsePhone, PhoneNumberInput } from '@/components'
import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { findPhoneProblems, PHONE_KINDS, type TypedPhone } from '../../accountDetails'
import { useCheckedForm } from '../useCheckedForm'
import type { ItemSheetProps } from './AccountItemSheet'

/**
 * The prefix '79' and the number '1234567' become '79 1234567'; if either is missing, `trim`
 * removes the space that is left over. A record whose calling code is missing or empty, like a new
 * one, starts with that of the device's country.
 */
const typedPhoneOf = (phone: PhoneRecord | undefined): TypedPhone => ({
  type: phone?.type,
  countryCode: phone?.countryCode || (findCountry(device.country)?.callingCode ?? ''),
  phoneNumber: `${phone?.prefix ?? ''} ${phone?.number ?? ''}`.trim(),
})

/** What makes up a phone number. */
export const PhoneSheet = observer(({ item, onSubmit }: ItemSheetProps<PhoneRecord>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // This is worked out on each render, but the form takes only the first result, so later renders
  // don't overwrite what is typed.
  const form = useCheckedForm<TypedPhone>(typedPhoneOf(item), findPhoneProblems)
  const { errors, values } = form
  const [isUnreadable, setIsUnreadable] = useState(false)
  // The form checks the calling code and the number separately, but one input serves both. The
  // number's error goes first.
  const error = isUnreadable
    ? t('screens.profile.phone.error-saving')
    : (errors.get('phoneNumber') ?? errors.get('countryCode'))

  const save = () => {
    const { type, countryCode, phoneNumber } = values
    if (type === undefined || Object.keys(form.validateForm()).length > 0) return
    // Without a result nothing is submitted, and what was typed stays in the form to be corrected.
    const phone = parsePhone(phoneNumber, countryCode, type)
    if (phone) onSubmit(phone)
    else setIsUnreadable(true)
  }

  return (
    <View style={applyStyle('p-4')}>
      <LabeledInput error={errors.get('type')} label={t('screens.profile.type')} style={applyStyle('py-2')}>
        <Dropdown
          hasError={errors.has('type')}
          name="phone-type"
          options={PHONE_KINDS.map((kind, value) => ({ value, label: t(`screens.profile.phone.type.${kind}`) }))}
          value={values.type}
          onChange={(type) => form.setFieldValue('type', type)}
        />
      </LabeledInput>
      <LabeledInput error={error} label={t('screens.profile.phone.number')} style={applyStyle('py-2')}>
        <PhoneNumberInput
          defaultCode={mainCountryOf(values.countryCode) ?? device.country}
          testID="phone-number"
          value={values.phoneNumber}
          onChangeCountry={({ callingCode }) => form.setFieldValue('countryCode', callingCode)}
          onChangeText={(text) => {
            // A failed parse isn't among the form's errors, so no later check would take its
            // message away. New text does.
            setIsUnreadable(false)
            form.setFieldValue('phoneNumber', text)
          }}
        />
      </LabeledInput>
      <Button disabled={!form.dirty || errors.size > 0} style={applyStyle('mt-4')} testID="save-phone" onPress={save}>
        {item
          ? t('screens.profile.update', { formType: t('screens.profile.phone.number') })
          : t('screens.profile.phone.add')}
      </Button>
    </View>
  )
})
