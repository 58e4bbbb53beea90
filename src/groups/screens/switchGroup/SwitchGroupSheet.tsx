/*
 * Lets the user look through the groups in a sheet and switch to the one on view. A single
 * GroupBrowser holds the level, the breadcrumb, the search and the notice; BrowserView and
 * LevelList observe it, and presses go back to its methods. Opening the sheet calls enter, typing
 * calls search and dismissing calls endSearch. The search results lie above the level, which has
 * the switch button below it. In offline mode a message replaces all of this.
 */
import { FlashList } from '@shopify/flash-list'
import { observer } from 'mobx-react-lite'
import { type RefObject, useEffect, useState } from 'react'
import { View } from 'react-native'

import { screen } from '@/analytics'
import {
  OnlyOnline,
  Body,
  type BottomSheetModal,
  Busy,
  BusySpinner,
  Button,
  DelayedSearchBar,
  EmptyList,
  FailedFetch,
  TallSheet,
  ToastieModal,
  useAnnouncement,
  useConcealed,
  useIsLow,
} from '@/components'
import { useTranslation } from '@/i18n'
import { navigationRef, useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { GroupBrowser } from '../../GroupBrowser'
import { useGroups } from '../../GroupsProvider'
import { peopleCount } from '../../peopleCount'
import { DisplayRow } from '../DisplayRow'
import { useDisplay } from '../useDisplay'
import { Breadcrumb } from './Breadcrumb'
import { GroupListItem } from './GroupListItem'
import { GroupSearchResults } from './GroupSearchResults'

interface SwitchGroupSheetProps {
  /** Presents and closes the sheet. */
  switchGroupsSheetRef: RefObject<BottomSheetModal | null>
}

/** Milliseconds. */
const SEARCH_PAUSE = 500
const NOTICE_TIME = 5000

/** Where a coach looks around among the groups, and makes another one the current group. */
export const SwitchGroupSheet = observer(({ switchGroupsSheetRef }: SwitchGroupSheetProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const groups = useGroups()
  const { isOfflineMode } = useOffline()
  const isLow = useIsLow()
  // Kept for as long as the component is mounted, so the browser's state outlasts renders. Its
  // searchCount is the key of the search field: another count mounts the field afresh.
  const [browser] = useState(() => new GroupBrowser(groups))
  // What start returns becomes the cleanup of the effect, which React runs on unmount.
  useEffect(() => browser.start(), [browser])

  // The sheet makes way for the profile, which is given a way back that presents the sheet again.
  const openAthlete = (userId: number) => {
    switchGroupsSheetRef.current?.dismiss()
    navigation.navigate('AthleteProfile', {
      userId,
      onBackPress() {
        // Goes back only while the profile is the current route, since otherwise another screen
        // would be left. The sheet is presented in either case.
        if (navigationRef.getCurrentRoute()?.name === 'AthleteProfile') navigationRef.goBack()
        switchGroupsSheetRef.current?.present()
      },
    })
  }
  const switchGroup = async () => {
    // Closes the sheet only if the switch succeeded. After a false it stays open.
    if (await browser.switchGroup()) switchGroupsSheetRef.current?.close()
  }

  return (
    <TallSheet
      bottomSheetRef={switchGroupsSheetRef}
      subHeader={
        !isOfflineMode && (
          <View style={applyStyle('gap-3 px-4')}>
            {!isLow && <Body>{t('components.switch-group-sheet.subtitle')}</Body>}
            <DelayedSearchBar
              key={browser.searchCount}
              pause={SEARCH_PAUSE}
              placeholder={t('components.switch-group-sheet.search-placeholder')}
              onSearch={browser.search}
            />
          </View>
        )
      }
      title={t('components.switch-group-sheet.title')}
      onChange={(index) => {
        // Index 0 is the opened sheet. Other positions neither count as a visit nor make the
        // browser enter.
        if (index !== 0) return
        screen('SwitchGroup')
        void browser.enter()
      }}
      onDismiss={browser.endSearch}
    >
      {isOfflineMode ? (
        <OnlyOnline
          subtitle={t('components.switch-group-sheet.unavailable-offline-subtitle')}
          title={t('components.switch-group-sheet.unavailable-offline-title')}
        />
      ) : (
        <BrowserView browser={browser} onOpenAthlete={openAthlete} onSwitch={switchGroup} />
      )}
    </TallSheet>
  )
})

interface BrowserViewProps {
  /**
   * Its methods are handed on as bare functions, such as browser.open, so they must work without
   * being called on the browser.
   */
  browser: GroupBrowser
  onOpenAthlete: (userId: number) => void
  /**
   * The button is disabled without a group on view and while a switch is running, so a second
   * press cannot start another.
   */
  onSwitch: () => void
}

/**
 * The level stays mounted beneath the results, so closing them brings it back as it was.
 */
const BrowserView = observer(({ browser, onOpenAthlete, onSwitch }: BrowserViewProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isRefreshingGroups } = useGroups()
  const { currentGroup, subgroups } = browser.level
  // At the top, nothing is announced until there are groups to show.
  const top = subgroups.length > 0 ? t('navigation.tab.home') : undefined
  // What was pressed to get here is gone.
  useAnnouncement(currentGroup ? `${currentGroup.name}, ${peopleCount(t, currentGroup.athleteCount ?? 0)}` : top)
  return (
    <View style={applyStyle('flex-1')}>
      <View {...useConcealed(browser.results !== null)} style={applyStyle('flex-1')}>
        <Breadcrumb crumbs={browser.breadcrumb} onOpen={browser.open} onOpenTop={browser.openTop} />
        <DisplayRow athleteCount={currentGroup?.athleteCount}>
          {currentGroup && isRefreshingGroups && <BusySpinner size={20} />}
        </DisplayRow>
        <View style={applyStyle('flex-1')}>
          <LevelList browser={browser} onOpenAthlete={onOpenAthlete} />
          <ToastieModal
            dismissable
            duration={NOTICE_TIME}
            setVisible={browser.setNoticeShown}
            title={browser.notice}
            type="error"
            visible={browser.isNoticeShown}
          />
        </View>
        <View style={applyStyle('p-4')}>
          <Button disabled={!currentGroup || browser.isSwitching} onPress={onSwitch}>
            {t('components.switch-group-sheet.load-all-button', { groupName: currentGroup?.name ?? '' })}
          </Button>
        </View>
      </View>
      <GroupSearchResults
        closeModal={browser.closeResults}
        handleGroupNavigation={browser.open}
        hasFailed={browser.hasSearchFailed}
        results={browser.results}
        style={applyStyle('mx-4 mt-3')}
      />
    </View>
  )
})

const LevelList = observer(({ browser, onOpenAthlete }: Pick<BrowserViewProps, 'browser' | 'onOpenAthlete'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const groups = useGroups()
  const { display } = useDisplay()
  const tilesInARow = device.isTablet ? 5 : 3
  // A missing group comes before the items: its failure is shown even if the level has some, and
  // trying again opens the same id.
  const { level, missing } = browser
  // Groups come before athletes. A group and an athlete may share an id, so the keys name the
  // kind: "group 7" and "athlete 7".
  const items = [...level.subgroups, ...level.athletes]
  if (missing) {
    return <FailedFetch failure={missing.failure} onTryAgain={() => void browser.open(missing.groupId)} />
  }
  if (items.length === 0) {
    // Loading and a failure can show together. The text about having no group needs both to be
    // absent and no group on view, so an opened group that is merely empty shows none of the
    // three.
    const { currentGroupFailure: failure, isRefreshingGroups } = groups
    const isWithoutGroups = !isRefreshingGroups && !failure && !level.currentGroup
    return (
      <View style={applyStyle('flex-1')}>
        {isRefreshingGroups && <Busy text={t('components.switch-group-sheet.loading')} />}
        {Boolean(failure) && <FailedFetch failure={failure} onTryAgain={() => groups.fetchCurrentGroup()} />}
        {isWithoutGroups && <EmptyList search="" text={t('components.switch-group-sheet.no-group')} />}
      </View>
    )
  }
  return (
    <View style={applyStyle('flex-1')}>
      <FlashList
        // Tiles and rows have other places.
        key={display}
        data={items}
        keyboardShouldPersistTaps="handled"
        keyExtractor={(item) => ('name' in item ? `group ${item.id}` : `athlete ${item.id}`)}
        numColumns={display === 'grid' ? tilesInARow : 1}
        renderItem={({ item }) =>
          'firstname' in item ? (
            <GroupListItem {...item} display={display} onPress={onOpenAthlete} />
          ) : (
            <GroupListItem {...item} display={display} onPress={browser.open} />
          )
        }
      />
    </View>
  )
})
