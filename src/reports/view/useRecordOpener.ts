/*
 * Turns a press on a row into a push of the form screen, once the reports store has found the
 * record. Failures and offline mode go to the caller's `tellFailure`, a record that isn't found to
 * an alert.
 */
import { useCallback, useRef } from 'react'

import { type FormType, logFailure } from '@/api'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { unreachable, useOffline } from '@/offline'
import { dialogs } from '@/platform/dialogs'

import { useReports } from '../ReportsProvider'

interface RecordOpener {
  formType: FormType
  /** The record has been changed. */
  onSaved: () => void
  tellFailure: (failure: unknown) => void
}

/** Opens the record behind a row, for those who may. One press opens one record. */
export function useRecordOpener({ formType, onSaved, tellFailure }: RecordOpener) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [offline, reports] = [useOffline(), useReports()]
  const isOpening = useRef(false)
  return useCallback(
    async (id: number | null) => {
      // Null, 0 and negative ids open nothing. The ref, unlike state, already holds back a second
      // press that comes before the next render.
      if (!id || id < 0 || isOpening.current) return
      if (offline.isOfflineMode) {
        tellFailure(unreachable(offline))
        return
      }
      isOpening.current = true
      try {
        const record = await reports.findRecord(id, formType)
        // The user may have left during the lookup; the form would then open over another screen.
        if (!navigation.isFocused()) return
        if (record) navigation.push('FormView', { ...record, triggerSubmit: onSaved })
        else {
          dialogs.alert(
            t('screens.report-view.click-through-error.title'),
            t('screens.report-view.click-through-error.description'),
          )
        }
      } catch (error) {
        logFailure('[REPORTS]', error)
        tellFailure(error)
      } finally {
        // Runs after the early return and after a failure too, else no later press would open
        // anything.
        isOpening.current = false
      }
    },
    [formType, navigation, offline, onSaved, reports, t, tellFailure],
  )
}
