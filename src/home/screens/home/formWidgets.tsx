/*
 * Builds the two home widgets whose rows are event forms: the user's favourites and the forms
 * chosen for a kiosk. Each exported hook gathers a server list, a list from the device, a text for
 * emptiness and a way to add forms. `useFormWidget` joins these with the state of connection and
 * loading into one `WidgetContent`, and `FormCard` draws a row and picks the route when it is
 * pressed.
 */
import { observer } from 'mobx-react-lite'

import { FormType } from '@/api'
import { Card, FailedFetch, FORM_CATEGORY_ICONS } from '@/components'
import type { FormSummary } from '@/forms/engine'
import { useForms, useFormsOnHand } from '@/forms/entry'
import { ExpectedEntries } from '@/forms/entry/screens'
import type { TranslationKey } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { pushRoute, useAppNavigation } from '@/navigation'
import { useOffline, useOfflineForms } from '@/offline'
import { useUser } from '@/session'
import { useSettings } from '@/settings'

import { isAwaited, NoRows, RowFrame, type WidgetContent } from './WidgetContent'

interface FormWidget {
  title: TranslationKey
  /** Of the server's list. */
  listed: readonly FormSummary[]
  /** Those of them that are on the device. Until the server's list is there, only they are known. */
  kept: readonly FormSummary[]
  emptyText: TranslationKey | undefined
  onAdd: () => void
}

function useFormWidget({ title, listed, kept, emptyText, onAdd }: FormWidget): WidgetContent<FormSummary> {
  const { isOfflineMode } = useOffline()
  const forms = useForms()
  const { areCopies, failure } = useFormsOnHand()
  const { areEventFormsKnown: isKnown, isEventRefreshing: isRefreshing } = forms
  // Empty during a refresh, so that online `withoutRows` takes over and `NoRows` shows its
  // spinner. Rows from `kept` bypass this and stay visible while the list loads.
  const listedRows = isRefreshing ? [] : listed
  const refresh = () => forms.fetchForms(FormType.EVENT)
  const list = { failure, isKnown, isRefreshing }
  // A failure is drawn in one place only: `toSection` puts `failure` above existing rows and drops
  // it when there are none, where `NoRows` reports it instead. Offline without rows, just the
  // title and the notice remain.
  return {
    title,
    isAwaited: !isOfflineMode && !areCopies && isAwaited(list),
    notice: isOfflineMode ? 'screens.home.only-downloaded-forms-available' : undefined,
    failure: Boolean(failure) && <FailedFetch failure={failure} hasFormer isRow onTryAgain={refresh} />,
    rows: areCopies ? kept : listedRows,
    // Returns an element instead of drawing the card here, because only an observer component
    // hears of later changes to the form.
    renderRow: (form) => <FormCard form={form} />,
    withoutRows: !isOfflineMode && <NoRows list={list} text={emptyText} onAdd={onAdd} onTryAgain={refresh} />,
  }
}

export function useFavoriteForms() {
  const navigation = useAppNavigation()
  return useFormWidget({
    title: 'screens.home.widgets.favorite-events',
    listed: useForms().favoriteEvents,
    kept: useOfflineForms().offlineFavoriteEvents,
    emptyText: 'screens.home.widgets.favorite-events.empty-message',
    onAdd: () => navigation.navigate('EditFavoriteEvents'),
  })
}

/** The forms that a coach has chosen for the team. */
export function useKioskForms() {
  const navigation = useAppNavigation()
  const { secureNavigation } = useKioskMode()
  const { allVisibleEventForms } = useForms()
  const { kioskFormIds = [] } = useSettings().settings.account
  // Rows keep the order of `kioskFormIds`, not that of the store. An id without a visible form
  // drops out: with ids 7 and 12, and only form 12 visible, one row is left. `Number(id)` lets an
  // id held as a string match too.
  return useFormWidget({
    title: 'screens.home.widgets.kiosk-events',
    listed: kioskFormIds.flatMap((id) => allVisibleEventForms.find((form) => form.id === Number(id)) ?? []),
    kept: useOfflineForms().offlineKioskEvents,
    // Where the chosen forms are gone, the coach has nothing to add.
    emptyText: kioskFormIds.length === 0 ? 'screens.home.widgets.kiosk-events.empty-message' : undefined,
    onAdd: () => secureNavigation(navigation, () => navigation.navigate('KioskFormSelection')),
  })
}

const FormCard = observer(({ form }: { form: FormSummary }) => {
  const navigation = useAppNavigation()
  const { isOfflineMode: isOfflineEntry } = useOffline()
  const { isKiosk } = useKioskMode()
  const isCoach = useUser().getRole() === 'coach'
  const { id: formId, displayName: formName, favoriteName, isReadOnly, mainCategory, categoryIcon } = form

  // A coach has to choose an athlete first, so that route gets no more than the form's id and
  // name. Everybody else goes straight to the form, which also needs the read-only and offline
  // flags.
  const open = () => {
    if (isCoach) {
      pushRoute(navigation, 'AthleteSelection', { formId, formName })
    } else {
      // An absent `isReadOnly` becomes false here, so the route gets a plain boolean.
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
