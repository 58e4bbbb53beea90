import { useRoute } from '@react-navigation/native'
import { useState } from 'react'

import { useGroups } from '@/groups'
import { useKioskMode } from '@/kiosk'
import { type FormViewParams, useAppNavigation } from '@/navigation'
import { dialogs } from '@/platform/dialogs'
import { useDashboards } from '@/reports'
import { useUser } from '@/session'
import { useSettings } from '@/settings'

import type { ReadyForm } from '../../open/ReadyForm'
import { redirectDashboardOf, type SaveOptionKey } from '../../open/saving/saveOptions'
import { useWhenShown } from './useWhenShown'

/** Where the app goes once an entry is saved. */
export function useAfterSave({ viewModel }: ReadyForm) {
  const navigation = useAppNavigation()
  const whenShown = useWhenShown()
  const { params } = useRoute()
  const [user, { settings }, groups, kiosk] = [useUser(), useSettings(), useGroups(), useKioskMode()]
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- a form may also stand in another route, without them
  const [opened] = useState<Partial<FormViewParams>>((params ?? {}) as Partial<FormViewParams>)
  const { selectedForm } = viewModel
  const { getDashboardById } = useDashboards({ isShown: Boolean(redirectDashboardOf(selectedForm, user.isCoach)) })

  const close = () => {
    if (kiosk.isKiosk) {
      // However the form was opened, the next athlete must not find it by going back.
      navigation.popTo('AthleteSelection', {
        formId: selectedForm.id,
        formName: opened.formName ?? selectedForm.name,
      })
    } else navigation.navigate('Tabs', { screen: user.getRole() === 'athlete' ? 'RecentActivity' : 'Home' })
  }

  const redirect = () => {
    if (selectedForm.settings.saveAndRedirectLocation === 'Home') {
      navigation.navigate('Tabs', { screen: 'Home' })
      return
    }
    if (selectedForm.settings.saveAndRedirectLocation !== 'Dashboard') {
      close()
      return
    }
    const id = redirectDashboardOf(selectedForm, user.isCoach)
    const dashboard = id ? getDashboardById(id) : undefined
    if (dashboard) {
      navigation.navigate('DashboardView', { id: dashboard.id, dashboardName: dashboard.name })
      return
    }
    const { t } = viewModel.i18n
    dialogs.alert(
      t('components.save-options.failed-to-redirect'),
      t('components.save-options.failed-to-redirect-message'),
      [{ text: t('screens.dashboard.ok'), onPress: close }],
    )
  }

  const goOn = (key: SaveOptionKey) => {
    // A form that links the entry is still being filled in.
    const isLinked = opened.clickedThroughFrom === 'embeddedEvent' || opened.clickedThroughFrom === 'embeddedReport'
    // Only the selection of athletes names them in a list. A correction from elsewhere leaves those who are selected there.
    const isForSelected = opened.userIds !== undefined && opened.eventId === undefined
    if (isForSelected && !viewModel.params.isGroupEntry) groups.noteSingleEntry()
    if (kiosk.isKiosk && !isLinked) close()
    else if (key === 'saveAndGoBackTo') navigation.goBack()
    else if (key === 'saveAndRedirect') redirect()
    else if (key === 'saveAndEnterAnother') {
      // The next one is new, and so are the records that it links.
      const { eventId: _, navigateToField: __, unfinishedKey: ___, ...sameForm } = opened
      // A stored entry can be opened without saying whose it is.
      navigation.push('FormView', { ...sameForm, formId: selectedForm.id, userId: viewModel.userId })
    } else if (key !== 'saveAndContinue' || viewModel.isNewEvent) close()
  }

  return (key: SaveOptionKey) => {
    const hasRule = settings.account.kioskExpectedEntryRules.some((rule) => rule.formId === selectedForm.id)
    if (kiosk.isKiosk && hasRule) void kiosk.fetchExpectedEntriesOfUserForForm(viewModel.userId, selectedForm.id)
    whenShown(() => goOn(key))
  }
}
