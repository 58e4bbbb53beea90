/*
 * Draws the forms that can be started as a list of sections with a search field, and sends the
 * user on from a pressed card. The groups on hand go through offeredGroups along with the search
 * text, whether several athletes came with the route, and the kiosk's form ids; what comes back
 * becomes the sections. A coach whose settings don't put the athletes first goes from a card to
 * choosing them, other users go straight to the form. Athletes that a coach has chosen already
 * travel on in the route.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo } from 'react'

import { FormType } from '@/api'
import {
  AnimatedSectionList,
  Card,
  FailedFetch,
  FORM_CATEGORY_ICONS,
  ScreenContainer,
  SearchBar,
  useFound,
  useSearchText,
} from '@/components'
import type { FormSummary } from '@/forms/engine'
import { peopleCount, useGroups } from '@/groups'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { type ScreenProps, useAppNavigation } from '@/navigation'
import { useFresh, useOffline } from '@/offline'
import { useUser } from '@/session'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

import { NoForms, offeredGroups, useForms, useFormsOnHand } from '../lists'
import { ExpectedEntries } from './ExpectedEntries'

/**
 * One shared array, so that a kiosk account without a list of forms doesn't hand the memo below a
 * new dependency at each render.
 */
const NO_FORMS: readonly string[] = []

/** Where a user picks a form to fill in. A coach may come with the athletes that it is for. */
export const FormListScreen = observer(({ route }: Partial<ScreenProps<'FormList'>>) => {
  const athleteIds = route?.params?.athleteIds
  const { t } = useTranslation()
  const [forms, { isOfflineMode }, { groups, areCopies, failure }] = [useForms(), useOffline(), useFormsOnHand()]
  const { app, account } = useSettings().settings
  const isCoach = useUser().getRole() === 'coach'
  const navigation = useAppNavigation()
  const whom = useChosen(isCoach ? athleteIds : undefined)
  const { isKiosk, secureNavigation } = useKioskMode()
  const [searchText, searchFor] = useSearchText('FormList')

  // Fetches where there is no list yet or the last fetch failed. A list that is already there
  // without a failure stays, and offline nothing is asked for.
  useEffect(() => {
    if (!isOfflineMode && (!forms.eventForms || forms.eventFailure)) forms.fetchForms(FormType.EVENT)
    // oxlint-disable-next-line react/exhaustive-deps -- only when the screen is first shown
  }, [])

  useFresh(() => void forms.renewForms())

  // Two or more athletes make a group entry: [4, 8] gives 2 > 1. One athlete, an empty list and no
  // list at all don't.
  const isGroupEntry = (athleteIds?.length ?? 0) > 1
  // Offline there is no search field, and so nothing to take back.
  const isSearchable = Boolean(forms.eventForms?.length)
  const search = isSearchable ? searchText : ''
  // Outside a kiosk this is null, while a kiosk whose account names no forms gets an empty list.
  // The two must stay apart, as offeredGroups is told by this value whether a kiosk's choice
  // applies.
  const kioskFormIds = isKiosk ? (account.kioskFormIds ?? NO_FORMS) : null
  // The list opens closed sections again when it gets other ones.
  const sections = useMemo(
    () =>
      offeredGroups(groups, { search, isGroupEntry, kioskFormIds }).map(({ name, forms: data }, index) => ({
        id: index + 1,
        title: name || t('screens.form-list.other'),
        data,
        sectionToggleEnabled: true,
        // The list hands over nothing but the form, so the athletes are bound in here. That is why
        // athleteIds is among the dependencies.
        renderSection: (form: FormSummary) => <FormCard athleteIds={athleteIds} form={form} />,
      })),
    [athleteIds, groups, isGroupEntry, kioskFormIds, search, t],
  )

  // Counts the forms and not the sections: two sections with 3 and 4 forms make 7.
  useFound(search, sections.flatMap(({ data }) => data).length)

  // Asks again whatever is already there, unlike the first effect. Pulling the list, submitting
  // the search and trying again after a failure all lead here.
  const refresh = () => forms.fetchForms(FormType.EVENT)

  // The notice for an empty list waits until no refresh runs and no failure is shown; otherwise it
  // would claim that there are no forms before anybody knows. During a refresh the list scrolls
  // only where it shows copies.
  return (
    <ScreenContainer
      collapsible={!isCoach || !app.athleteSelectionFirst}
      description={whom}
      screenName={t('screens.form-list.title')}
      showBackButton={isCoach && app.athleteSelectionFirst}
      subHeader={
        isSearchable ? (
          <SearchBar
            handleClear={() => searchFor('')}
            handleSearch={refresh}
            placeholder={t('screens.form-list.search')}
            value={search}
            onChangeText={searchFor}
          />
        ) : undefined
      }
    >
      <AnimatedSectionList
        ListEmptyComponent={
          forms.isEventRefreshing || failure ? undefined : (
            <NoForms
              search={search}
              text={t('screens.form-list.empty')}
              onOpenDownloads={() => secureNavigation(navigation, () => navigation.navigate('OfflineUse'))}
            />
          )
        }
        ListHeaderComponent={
          failure ? (
            <FailedFetch failure={failure} hasFormer={Boolean(groups?.length)} onTryAgain={refresh} />
          ) : undefined
        }
        refreshText={t('screens.form-list.refreshing')}
        refreshing={forms.isEventRefreshing}
        scrollEnabled={areCopies || !forms.isEventRefreshing}
        sections={sections}
        onRefresh={refresh}
      />
    </ScreenContainer>
  )
})

/** Said before a form is opened: a tick that was forgotten would make an injury one of 13 people. */
function useChosen(athleteIds: readonly number[] | undefined) {
  const { t } = useTranslation()
  const groups = useGroups()
  // A missing list and an empty one both leave first undefined, and so no description. With [4, 8,
  // 9] the others are two, which makes 1 + 2 = 3 people; with [4] the athlete's name is shown.
  const [first, ...others] = athleteIds ?? []
  if (first === undefined) return undefined
  return others.length > 0 ? peopleCount(t, 1 + others.length) : groups.nameOf(groups.getAthleteById(first))
}

const FormCard = observer(({ form, athleteIds }: { form: FormSummary; athleteIds: number[] | undefined }) => {
  const { applyStyle } = useTheme()
  const navigation = useAppNavigation()
  const { app } = useSettings().settings
  const { isOfflineMode } = useOffline()
  const isCoach = useUser().getRole() === 'coach'
  const { isKiosk } = useKioskMode()

  const open = () => {
    const { id: formId, displayName: formName, isReadOnly } = form
    // Here the athletes are chosen after the form, so only the form's id and name go along.
    if (isCoach && !app.athleteSelectionFirst) {
      navigation.navigate('AthleteSelection', { formId, formName })
      return
    }
    // The first athlete is the userId, and the whole list goes along as userIds: [4, 8] gives
    // userId 4 and userIds [4, 8]. For anybody but a coach, or with an empty list, the spread
    // below adds neither of the two.
    const [userId] = athleteIds ?? []
    navigation.navigate('FormView', {
      formId,
      formName,
      formType: FormType.EVENT,
      formIsReadOnly: Boolean(isReadOnly),
      isOfflineEntry: isOfflineMode,
      ...(isCoach && athleteIds && userId !== undefined && { userId, userIds: athleteIds }),
    })
  }

  return (
    <Card
      category="event"
      iconName={FORM_CATEGORY_ICONS[form.categoryIcon ?? '']}
      rightSideRender={isKiosk && <ExpectedEntries formId={form.id} />}
      style={applyStyle('mx-4 mb-2')}
      title={form.displayName}
      onPress={open}
    />
  )
})
