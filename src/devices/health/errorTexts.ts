import { isSessionEnd } from '@/api'
import { i18n } from '@/i18n'
import { refusalOf } from '@/offline'
import { HealthDataLocked } from '@/platform/health'
import { getTranslatedErrorMessage } from '@/session'

import { shortName } from './shortName'
import type { SyncError } from './SyncErrors'

function reasonOf(failure: unknown) {
  if (failure instanceof HealthDataLocked) return i18n.t('screens.healthkit.locked')
  // The app signs in again by itself.
  if (isSessionEnd(failure)) return i18n.t('screens.healthkit.interrupted')
  return refusalOf(failure)?.errorReason || getTranslatedErrorMessage(failure)
}

/** What the errors say to people. Many entries of a form may fail for one reason, which is said once. */
export const errorTexts = (errors: readonly SyncError[]) => [
  ...new Set(
    errors.map((error) =>
      typeof error === 'string' ? error : `${shortName(error.formName)}: ${reasonOf(error.failure)}`,
    ),
  ),
]
