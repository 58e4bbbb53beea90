/*
 * Asks for the e-mail address that codes go to, or has the known one confirmed; useContact holds
 * the typed text and does the update, and this screen adds the check of the address.
 */
import { TextArea } from '@/components'
import { useTranslation } from '@/i18n'

import { ContactFrame } from './multiFactor/ContactFrame'
import { isEmailAddress } from '../isEmailAddress'
import { useContact } from './multiFactor/useContact'

/** Where codes are set up that come by e-mail. */
export const MFASetupEmailScreen = () => {
  const { t } = useTranslation()
  const contact = useContact('mfa-setup-email')

  const update = () => {
    // Spaces around the address, which keyboards like to add after a suggestion, are cut off for
    // the check and for what is sent. The field itself keeps them.
    const address = contact.typed.trim()
    // An address that fails the check causes no request, just the error text.
    if (isEmailAddress(address)) void contact.update(address)
    else contact.refuse(t('screens.mfa-setup-email.email-valid-error'))
  }

  return (
    <ContactFrame
      confirmText={t('screens.mfa-setup-email.confirm-email-address')}
      contact={contact}
      label={t('screens.forget.email')}
      shown={contact.masked ?? ''}
      onUpdate={update}
    >
      <TextArea
        autoComplete="email"
        autoFocus
        inputMode="email"
        placeholder={t('screens.mfa-setup-email.update-placeholder')}
        rightIcon={contact.typed ? 'close-circle' : undefined}
        rightIconOnPress={() => contact.type('')}
        testID="mfa-setup-email"
        value={contact.typed}
        onChangeText={contact.type}
        onSubmitEditing={update}
      />
    </ContactFrame>
  )
}
