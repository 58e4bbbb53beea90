/*
 * Has an expired password replaced and then lets the sign-in go on. Saving sends the new password
 * with the reset token, and the answer decides: an empty one is success, a list names unmet
 * conditions, and anything else is a general error. Since an answer can get lost after the server
 * has acted, two points check whether the password is already set before a failure is reported. On
 * success the account's password is updated and the pending action cleared before AuthLoading
 * opens.
 */
import { useState } from 'react'

import { isEmptyAnswer, isSessionEnd, isSilence, logFailure } from '@/api'
import { Busy, Button, H2, NewPassword, useNewPassword, useNotice } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'

import { useAccounts } from '../AccountsProvider'
import { updateProfilePassword } from '../credentials'
import { isStepDone } from '../isStepDone'
import { useAuth } from '../KelvoraAuthProvider'
import { useUser } from '../UserProvider'
import { StepFrame } from './parts/StepFrame'
import { useBusyStep } from './parts/useBusyStep'

/** Where somebody whose password is too old chooses another one, before the sign-in goes on. */
export const PasswordExpiredScreen = ({ navigation, route }: ScreenProps<'PasswordExpired'>) => {
  const { passwordPolicy, resetToken } = route.params
  const accounts = useAccounts()
  const auth = useAuth()
  const users = useUser()
  const { t } = useTranslation()
  const { giveUp, isBusy, run } = useBusyStep()
  const { hide, notice, show, showFailure } = useNotice()
  const typed = useNewPassword('password-expired', passwordPolicy)
  // Conditions that the server found unmet, shown next to the fields in addition to what the
  // policy checks while typing.
  const [unmetConditions, setUnmetConditions] = useState<readonly string[]>([])

  /** The answer may have been lost. The same password once more is refused then, as one that the user had before. */
  const isAlreadySet = async (failure?: unknown) =>
    (await isStepDone('passwordexpiryloginaction', failure)) && users.verifyPassword(typed.text).catch(() => false)

  const setPassword = async () => {
    const emailAddress = users.user?.emailAddress
    // Both are needed for the request, so without either one nothing is sent.
    if (!emailAddress || !resetToken) return show(t('screens.password-expired.error-resetting'))
    // When a request fails although the password was in fact changed, null takes the place of the
    // lost answer. Any other failure is thrown on to save, which chooses the message.
    const answer = await users.resetPassword(emailAddress, typed.text, resetToken).catch(async (error: unknown) => {
      if (await isAlreadySet(error)) return null
      throw error
    })
    // The second check serves a refusal that comes as an answer and not as an exception, such as
    // when the same password is saved again after a lost answer. It isn't run when the answer is
    // empty.
    if (isEmptyAnswer(answer) || (await isAlreadySet())) {
      const account = accounts.currentAccount
      // This comes before the action is cleared. If it rejects, save shows an error and the step
      // stays pending.
      if (account) await updateProfilePassword(account.id, typed.text)
      auth.clearLoginActionOfType('passwordexpiryloginaction')
      return navigation.navigate('AuthLoading')
    }
    // A list is a refusal with reasons. Repeated ones are merged, so ['a', 'a', 'b'] is shown as
    // 'a' and 'b'.
    if (Array.isArray(answer)) return setUnmetConditions([...new Set(answer.map(String))])
    return show(t('screens.password-expired.error-resetting'))
  }

  const save = () =>
    run(async () => {
      // An old notice is removed first, so that whatever is shown afterwards belongs to this
      // attempt.
      hide()
      try {
        await setPassword()
      } catch (error) {
        // The log gets the real failure, even where the user reads just the general text.
        logFailure('[AUTH]', error)
        // Only a refusal is the organisation's business.
        if (isSilence(error) || isSessionEnd(error)) showFailure(error)
        else show(t('screens.password-expired.error-resetting'))
      }
    })

  // The logout is awaited before the screen changes, so sign-in doesn't open while the
  // half-finished session still stands. A rejection keeps the user here.
  const cancel = () =>
    run(async () => {
      await auth.logout()
      navigation.navigate(accounts.signInScreen)
    })

  return (
    <StepFrame
      description={t('screens.password-expired.instructions')}
      foot={
        !isBusy && (
          <>
            <Button disabled={!typed.isGood} testID="submit-button" onPress={save}>
              {t('screens.password-expired.save')}
            </Button>
            <Button testID="cancel-button" type="text" onPress={cancel}>
              {t('screens.password-expired.cancel')}
            </Button>
          </>
        )
      }
      notice={notice}
      title={t('screens.password-expired.title')}
    >
      {isBusy ? (
        <Busy text={t('screens.password-expired.loading')} onGiveUp={giveUp} />
      ) : (
        <>
          <H2>{t('screens.password-expired.enter-new-password')}</H2>
          <NewPassword autoFocus typed={typed} unmetConditions={unmetConditions} onSubmit={save} />
        </>
      )}
    </StepFrame>
  )
}
