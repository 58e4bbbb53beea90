/*
 * Lists the event forms in sections, each form with a switch for the kiosk and a way to its rule
 * for expected entries. The forms on hand pass through the search into sections, and a press on a
 * form's rule opens one sheet that all of them share. The switches write straight to the settings.
 * Saved rules are only noted while the screen is open, and the entries are counted when it goes
 * away.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useRef, useState } from 'react'

import { FormType } from '@/api'
import {
  AnimatedSectionList,
  type BottomSheetModal,
  FailedFetch,
  ScreenContainer,
  SearchBar,
  useFound,
  useSearchText,
} from '@/components'
import type { FormSummary } from '@/forms/engine'
import { NoForms, offeredGroups, useForms, useFormsOnHand } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useOffline, useOfflineForms } from '@/offline'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

import { useKioskMode } from '../KioskModeProvider'
import { ExpectedEntriesSheet } from './formSelection/ExpectedEntriesSheet'
import { KioskForm } from './formSelection/KioskForm'
import { KioskFormToggle } from './formSelection/KioskFormToggle'

/** Where a coach chooses what the team can fill in at the kiosk. */
export const KioskFormSelectionScreen = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  // The list is made from the forms on hand, which can be copies kept on the device; the forms
  // store is asked for fetching and its progress.
  const [forms, { isOfflineMode }, { groups, areCopies, failure }] = [useForms(), useOffline(), useFormsOnHand()]
  const [search, searchFor] = useSearchText('KioskFormList')
  // Undefined until a rule is first opened, and the sheet stays empty until then.
  const [ruledFormId, setRuledFormId] = useState<number>()
  const sheet = useRef<BottomSheetModal>(null)
  const noteSavedRule = useCountOnLeaving()

  // Nothing is fetched offline or when the forms are there already. Going online later doesn't
  // fetch by itself, as this runs once; `refresh` does.
  useEffect(() => {
    if (!isOfflineMode && !forms.eventForms) forms.fetchForms(FormType.EVENT)
    // oxlint-disable-next-line react/exhaustive-deps -- only when the screen is first shown
  }, [])

  // The list opens closed sections again when it gets other ones.
  const sections = useMemo(() => {
    // The sheet is mounted all the time, so its ref can be used at once, and the fields of the
    // form follow with the next render.
    const editRule = (formId: number) => {
      setRuledFormId(formId)
      sheet.current?.present()
    }
    // The saved choice is not passed on as `kioskFormIds`: a form that is switched off has to stay
    // on the list to be switched on again.
    return offeredGroups(groups, { search, isGroupEntry: false, kioskFormIds: null }).map(
      ({ name, forms: data }, index) => ({
        id: index + 1,
        title: name || t('screens.kiosk-mode.other'),
        data,
        sectionToggleEnabled: true,
        renderSection: (form: FormSummary) => <KioskForm form={form} onEditRule={editRule} />,
      }),
    )
  }, [groups, search, t])

  // Counts the forms of all sections, not the sections.
  useFound(search, sections.flatMap(({ data }) => data).length)

  // Serves the pull on the list, the search key and the button after a failure alike.
  const refresh = () => forms.fetchForms(FormType.EVENT)

  // The empty text is held back during a fetch and after a failure, as neither shows that there
  // are no forms. During a fetch the list scrolls only if it shows copies.
  return (
    <ScreenContainer
      description={t('screens.kiosk-mode.choose-event-forms')}
      screenName={t('screens.kiosk-mode.event-forms')}
      showBackButton
      subHeader={
        <SearchBar
          handleClear={() => searchFor('')}
          handleSearch={refresh}
          placeholder={t('screens.kiosk-mode.search-events')}
          value={search}
          onChangeText={searchFor}
        />
      }
    >
      <AnimatedSectionList
        ListEmptyComponent={
          forms.isEventRefreshing || failure ? undefined : (
            <NoForms
              search={search}
              text={t('screens.kiosk-mode.empty')}
              onOpenDownloads={() => navigation.navigate('OfflineUse')}
            />
          )
        }
        ListHeaderComponent={
          <>
            {failure ? (
              <FailedFetch failure={failure} hasFormer={Boolean(groups?.length)} onTryAgain={refresh} />
            ) : null}
            <AllForms />
          </>
        }
        disableReset
        refreshText={t('screens.kiosk-mode.refreshing')}
        refreshing={forms.isEventRefreshing}
        scrollEnabled={areCopies || !forms.isEventRefreshing}
        sections={sections}
        titleSeparator
        titleStyle={applyStyle('px-4')}
        titleType="alternate"
        onRefresh={refresh}
      />
      <ExpectedEntriesSheet formId={ruledFormId} sheet={sheet} onSaved={noteSavedRule} />
    </ScreenContainer>
  )
})

/** Offers every form at once, also those that the list doesn't show, or none. */
const AllForms = observer(() => {
  const { t } = useTranslation()
  // Offline the switch covers the downloaded forms instead of the server's.
  const [{ allEventForms }, { isOfflineMode }, { allOfflineEventForms }] = [useForms(), useOffline(), useOfflineForms()]
  const { setSetting, settings } = useSettings()
  const { kioskFormIds = [] } = settings.account
  const ids = (isOfflineMode ? allOfflineEventForms : allEventForms).map(({ id }) => String(id))
  // `every` is true for an empty list, so without the check of the length the switch would be on
  // when there are no forms. With the ids 1 and 2 and only 1 saved it is off; a press saves both,
  // and the next press saves none.
  const isEveryFormOffered = ids.length > 0 && ids.every((id) => kioskFormIds.includes(id))
  return (
    <KioskFormToggle
      enabled={isEveryFormOffered}
      title={t('screens.healthkit.form-selection.toggle-all')}
      onPressToggle={() => ids.length > 0 && setSetting('kioskFormIds', isEveryFormOffered ? [] : ids)}
    />
  )
})

/** Once for all the rules that were saved here, however the screen is left. */
function useCountOnLeaving() {
  const { fetchExpectedEntries } = useKioskMode()
  // A ref, because the clean-up has to read the latest value and noting a rule needs no new
  // render.
  const hasSaved = useRef(false)
  // The effect does nothing but leave a clean-up. That also runs when `fetchExpectedEntries`
  // becomes another function, so counting once depends on it staying the same.
  useEffect(
    () => () => {
      if (hasSaved.current) void fetchExpectedEntries()
    },
    [fetchExpectedEntries],
  )
  return () => {
    hasSaved.current = true
  }
}
