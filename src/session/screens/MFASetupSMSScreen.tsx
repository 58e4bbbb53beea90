/*
 * Asks for the mobile number that codes go to, or has the known one confirmed. The country is kept
 * here and the typed number in useContact, and the two are combined into one record when the
 * number is submitted.
 */
import { useState } from 'react'

import { PhoneNumberInput } from '@/components'
import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'

import { ContactFrame } from './multiFactor/ContactFrame'
import { mobileRecord } from './multiFactor/mobileRecord'
import { useContact } from './multiFactor/useContact'

/** Where codes are set up that come by text message. */
export const MFASetupSMSScreen = () => {
  const { t } = useTranslation()
  const contact = useContact('mfa-setup-sms')
  // The device's country is merely the starting value; the picker in the input can change it.
  const [country, setCountry] = useState(device.country)

  const update = () => {
    const record = mobileRecord(contact.typed, country)
    // The first argument is the e-mail address, which the e-mail screen fills and which stays
    // undefined here.
    if (record) void contact.update(undefined, record)
    else contact.refuse(t('screens.mfa-setup-sms.number-valid-error'))
  }

  return (
    <ContactFrame
      confirmText={t('screens.mfa-setup-sms.confirm-phone-number')}
      contact={contact}
      label={t('screens.profile.phone.number')}
      shown={contact.masked ? `+${contact.masked}` : ''}
      onUpdate={update}
    >
      <PhoneNumberInput
        defaultCode={country}
        defaultValue={contact.typed}
        placeholder={t('screens.mfa-setup-sms.update-placeholder')}
        testID="mfa-setup-sms"
        onChangeCountry={({ code }) => {
          // The same digits may be valid in another country, so the old refusal is taken back with
          // an empty text.
          contact.refuse('')
          setCountry(code)
        }}
        onChangeText={contact.type}
        onSubmitEditing={update}
      />
    </ContactFrame>
  )
}
