import { isForNobody, isRefusal, isSessionEnd, readText } from '@/api'
import { useWayOn } from '@/components'
import { EntryLocked } from '@/forms/engine'
import { i18n, useTranslation } from '@/i18n'
import { dialogs } from '@/platform/dialogs'
import { getTranslatedErrorMessage } from '@/session'

/** Why a step with the server failed, for the user. */
export const failureText = (thrown: unknown) =>
  isSessionEnd(thrown)
    ? i18n.t('screens.form.error-session')
    : getTranslatedErrorMessage(thrown, 'screens.form.error-unknown')

/** Why the server has refused an entry: in its own words where the app knows no others, as in the uploads queue. */
export function refusalText(thrown: unknown) {
  if (thrown instanceof EntryLocked) return i18n.t('screens.form.locked-meanwhile')
  const text = failureText(thrown)
  const own = isRefusal(thrown) && text === i18n.t('screens.form.error-unknown') && readText(Object(thrown).message)
  return own || text
}

/** Says why a step failed, and leads on where another try would fail as well. `lost` says what that means for the user. */
export function useFailureNotice() {
  const { t } = useTranslation()
  const findWayOn = useWayOn()
  return (thrown: unknown, title = t('errors.title'), lost?: string) => {
    if (isForNobody(thrown)) return
    const wayOn = findWayOn(thrown)
    dialogs.alert(title, [failureText(thrown), lost].filter(Boolean).join('\n\n'), wayOn && [wayOn])
  }
}
