import { observer } from 'mobx-react-lite'

import { FormType } from '@/api'
import { Card, FORM_CATEGORY_ICONS } from '@/components'
import type { FormSummary } from '@/forms/engine'
import { useForms } from '@/forms/entry'
import { ExpectedEntries } from '@/forms/entry/screens'
import { useKioskMode } from '@/kiosk'
import { pushRoute, useAppNavigation } from '@/navigation'
import { useOffline, useOfflineForms } from '@/offline'
import { useUser } from '@/session'
import { useSettings } from '@/settings'

import { NoRows, RowFrame, type WidgetContent } from './WidgetContent'

/** Without a connection only forms that are on the device can be filled in, and so only those are there. */
function useFormRows(online: readonly FormSummary[], offline: readonly FormSummary[]) {
  const { isOfflineMode } = useOffline()
  const { isEventRefreshing } = useForms()
  if (isOfflineMode) return offline
  return isEventRefreshing ? [] : online
}

function useFormList() {
  const forms = useForms()
  const { eventFailure: failure, eventForms, isEventRefreshing: isRefreshing } = forms
  return {
    list: { failure, isKnown: eventForms !== null, isRefreshing },
    onTryAgain: () => forms.fetchForms(FormType.EVENT),
  }
}

export function useFavoriteForms(): WidgetContent<FormSummary> {
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const rows = useFormRows(useForms().favoriteEvents, useOfflineForms().offlineFavoriteEvents)
  const formList = useFormList()
  return {
    title: 'screens.home.widgets.favorite-events',
    notice: isOfflineMode ? 'screens.home.only-downloaded-forms-available' : undefined,
    rows,
    renderRow: (form) => <FormCard form={form} />,
    withoutRows: !isOfflineMode && (
      <NoRows
        {...formList}
        text="screens.home.widgets.favorite-events.empty-message"
        onAdd={() => navigation.navigate('EditFavoriteEvents')}
      />
    ),
  }
}

/** The forms that a coach has chosen for the team. */
export function useKioskForms(): WidgetContent<FormSummary> {
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const { secureNavigation } = useKioskMode()
  const { allVisibleEventForms } = useForms()
  const { kioskFormIds = [] } = useSettings().settings.account
  const chosen = kioskFormIds.flatMap((id) => allVisibleEventForms.find((form) => form.id === Number(id)) ?? [])
  const rows = useFormRows(chosen, useOfflineForms().offlineKioskEvents ?? [])
  const formList = useFormList()
  return {
    title: 'screens.home.widgets.kiosk-events',
    notice: isOfflineMode ? 'screens.home.only-downloaded-forms-available' : undefined,
    rows,
    renderRow: (form) => <FormCard form={form} />,
    withoutRows: !isOfflineMode && (
      <NoRows
        {...formList}
        // Where the chosen forms are gone, the coach has nothing to add.
        text={kioskFormIds.length === 0 ? 'screens.home.widgets.kiosk-events.empty-message' : undefined}
        onAdd={() => secureNavigation(navigation, () => navigation.navigate('KioskFormSelection'))}
      />
    ),
  }
}

const FormCard = observer(({ form }: { form: FormSummary }) => {
  const navigation = useAppNavigation()
  const { isOfflineMode: isOfflineEntry } = useOffline()
  const { isExpectedEntriesEnabled: isKiosk } = useKioskMode()
  const isCoach = useUser().userTypeCheck() === 'coach'
  const { id: formId, displayName: formName, favoriteName, isReadOnly, mainCategory, categoryIcon } = form

  const open = () => {
    if (isCoach) {
      pushRoute(navigation, 'AthleteSelection', { formId, formName })
    } else {
      const formIsReadOnly = Boolean(isReadOnly)
      pushRoute(navigation, 'FormView', { formId, formName, formIsReadOnly, formType: FormType.EVENT, isOfflineEntry })
    }
  }

  return (
    <RowFrame>
      <Card
        category="event"
        iconName={FORM_CATEGORY_ICONS[categoryIcon ?? '']}
        rightSideRender={isKiosk && <ExpectedEntries formId={formId} />}
        subtitle={mainCategory}
        title={favoriteName}
        onPress={open}
      />
    </RowFrame>
  )
})
