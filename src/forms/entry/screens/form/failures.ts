import { isSessionEnd } from '@/api'
import { useReturnToSignIn } from '@/components'
import { i18n, useTranslation } from '@/i18n'
import { dialogs } from '@/platform/dialogs'
import { getTranslatedErrorMessage } from '@/session'

import { useWhenShown } from './useWhenShown'

/** Why a step with the server failed, for the user. */
export const failureText = (thrown: unknown) =>
  isSessionEnd(thrown)
    ? i18n.t('screens.form.error-session')
    : getTranslatedErrorMessage(thrown, 'screens.form.error-unknown')

/** Has the user sign in again. They come back to the form as it was, and then `onReturn` is called. */
export function useSignInAgain() {
  const signIn = useReturnToSignIn()
  const whenShown = useWhenShown()
  return async (onReturn = () => {}) => {
    await signIn()
    whenShown(onReturn)
  }
}

/** Says why a step failed. Without a session the next step is to sign in again. */
export function useFailureNotice() {
  const { t } = useTranslation()
  const signInAgain = useSignInAgain()
  return (thrown: unknown) =>
    dialogs.alert(
      t('errors.title'),
      failureText(thrown),
      isSessionEnd(thrown) ? [{ text: t('screens.login.sign-in'), onPress: () => void signInAgain() }] : undefined,
    )
}
