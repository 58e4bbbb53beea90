import { type RefObject, useMemo } from 'react'

import { FormType } from '@/api'
import type { BottomSheetModal } from '@/components'
import { useKioskMode } from '@/kiosk'
import { type AthleteSelectionParams, pushRoute, useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { useSettings } from '@/settings'

import type { AthleteSelection } from '../../AthleteSelection'

export type SelectionActions = ReturnType<typeof useSelectionActions>

interface SelectionActionsOptions {
  selection: AthleteSelection
  params: AthleteSelectionParams
  groupSheet: RefObject<BottomSheetModal | null>
}

/** What can be done on the screen. Each step reads the state of the moment in which it is taken. */
export function useSelectionActions({ selection, params, groupSheet }: SelectionActionsOptions) {
  const navigation = useAppNavigation()
  const [kiosk, offline, { settings }] = [useKioskMode(), useOffline(), useSettings()]

  return useMemo(() => {
    const { formId, formName } = params

    /** At a kiosk for whoever has tapped their name, else for those who are selected. */
    const enterData = (tappedId?: number) => {
      const { userId = tappedId, userIds } = selection.chosen
      if (formId === undefined && settings.app.athleteSelectionFirst) {
        pushRoute(navigation, 'FormList', { athleteIds: userIds })
      } else if (formId !== undefined && formName) {
        const entry = { userIds, formId, formName, formIsReadOnly: false, isOfflineEntry: offline.isOfflineMode }
        pushRoute(navigation, 'FormView', {
          ...entry,
          formType: FormType.EVENT,
          ...(userId !== undefined && { userId }),
        })
      }
      // Whoever comes next at a kiosk finds everybody listed.
      if (tappedId !== undefined) selection.reset()
    }

    const openSheet = () => groupSheet.current?.present()

    return {
      enterData,

      /** A tap on somebody. */
      choose: (id: number) => (kiosk.isKiosk ? enterData(id) : selection.toggle(id)),

      openProfile: (userId: number) =>
        kiosk.secureNavigation(navigation, () => navigation.navigate('AthleteProfile', { userId })),

      switchGroup: () => {
        if (offline.isOfflineMode) return
        kiosk.secureNavigation(navigation, openSheet, () => {
          navigation.navigate('AthleteSelection', params)
          openSheet()
        })
      },
    }
  }, [groupSheet, kiosk, navigation, offline, params, selection, settings])
}
