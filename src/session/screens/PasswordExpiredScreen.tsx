import { useRef, useState } from 'react'
import type { TextInputInstance } from 'react-native'

import { isEmptyAnswer, isSilence, logFailure } from '@/api'
import { Busy, Button, H2, PasswordField, PasswordPolicy, useNotice } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'

import { useAccounts } from '../AccountsProvider'
import { updateProfilePassword } from '../credentials'
import { getTranslatedErrorMessage } from '../errorTexts'
import { isStepDone } from '../isStepDone'
import { useAuth } from '../KelvoraAuthProvider'
import { meetsPasswordPolicy } from '../passwordPolicy'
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
  const { hide, notice, show } = useNotice()
  const confirmationInput = useRef<TextInputInstance>(null)
  const [newPassword, setNewPassword] = useState('')
  const [confirmation, setConfirmation] = useState('')
  const [unmetConditions, setUnmetConditions] = useState<readonly string[]>([])

  const findProblem = (
    password: string,
    isGood: boolean,
    otherwise: 'doesnt-meet-conditions' | 'passwords-dont-match',
  ) => {
    if (!password) return t('screens.password-expired.password-requried')
    return isGood ? undefined : t(`screens.password-expired.${otherwise}`)
  }
  const isGood = meetsPasswordPolicy(passwordPolicy, newPassword)
  const problem = findProblem(newPassword, isGood, 'doesnt-meet-conditions')
  const confirmationProblem = findProblem(confirmation, confirmation === newPassword, 'passwords-dont-match')

  const canSave = !problem && !confirmationProblem

  /** The answer may have been lost. The same password once more is refused then, as one that the user had before. */
  const isAlreadySet = async () =>
    (await isStepDone('passwordexpiryloginaction')) && users.verifyPassword(newPassword).catch(() => false)

  const setPassword = async () => {
    const emailAddress = users.user?.emailAddress
    if (!emailAddress || !resetToken) return show(t('screens.password-expired.error-resetting'))
    const answer = await users.resetPassword(emailAddress, newPassword, resetToken).catch(async (error: unknown) => {
      if (await isAlreadySet()) return null
      throw error
    })
    if (isEmptyAnswer(answer) || (await isAlreadySet())) {
      const account = accounts.currentAccount
      if (account) await updateProfilePassword(account.id, newPassword)
      auth.clearLoginActionOfType('passwordexpiryloginaction')
      return navigation.navigate('AuthLoading')
    }
    if (Array.isArray(answer)) return setUnmetConditions([...new Set(answer.map(String))])
    return show(t('screens.password-expired.error-resetting'))
  }

  const save = () =>
    run(async () => {
      hide()
      try {
        await setPassword()
      } catch (error) {
        logFailure('[AUTH]', error)
        show(isSilence(error) ? getTranslatedErrorMessage(error) : t('screens.password-expired.error-resetting'))
      }
    })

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
            <Button disabled={!canSave} testID="submit-button" onPress={save}>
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
          <PasswordField
            autoFocus
            label={t('screens.password-expired.new-password')}
            problem={problem}
            testID="password-field"
            value={newPassword}
            returnKeyType="next"
            submitBehavior="submit"
            onChangeText={setNewPassword}
            onSubmitEditing={() => confirmationInput.current?.focus()}
          />
          <PasswordPolicy
            passwordPolicy={passwordPolicy}
            passwordToTest={newPassword}
            unmetConditions={unmetConditions}
          />
          <PasswordField
            label={t('screens.password-expired.confirm-new-password')}
            problem={confirmationProblem}
            testID="confirm-password-field"
            value={confirmation}
            returnKeyType="go"
            inputRef={confirmationInput}
            onChangeText={setConfirmation}
            onSubmitEditing={() => canSave && save()}
          />
        </>
      )}
    </StepFrame>
  )
}
