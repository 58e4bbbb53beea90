import { isSessionEnd } from '@/api'
import { useWayOn } from '@/components'
import { i18n, useTranslation } from '@/i18n'
import { dialogs } from '@/platform/dialogs'
import { getTranslatedErrorMessage } from '@/session'

/** Why a step with the server failed, for the user. */
export const failureText = (thrown: unknown) =>
  isSessionEnd(thrown)
    ? i18n.t('screens.form.error-session')
    : getTranslatedErrorMessage(thrown, 'screens.form.error-unknown')

/** Says why a step failed, and leads on where another try would fail as well. */
export function useFailureNotice() {
  const { t } = useTranslation()
  const findWayOn = useWayOn()
  return (thrown: unknown) => {
    const wayOn = findWayOn(thrown)
    dialogs.alert(t('errors.title'), failureText(thrown), wayOn && [wayOn])
  }
}
