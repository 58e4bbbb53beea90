/*
 * Lets somebody pick athletes and go on to entering data for them. One selection object, made per
 * form from the groups, kiosk, settings, storage and user stores, holds the search, the filter,
 * the listed people and the ticks; the components here only read it and call its methods. They are
 * separate observers, so a tick or a typed search redraws the parts that read it. While the screen
 * has focus, the current group is followed, and the group sheet is opened through a ref shared
 * with the actions.
 */
import { useFocusEffect } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { type PropsWithChildren, type ReactNode, useCallback, useContext, useEffect, useRef, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { useIsFeatureEnabled } from '@/analytics'
import {
  AboveTabsContext,
  Badge,
  Body,
  type BottomSheetModal,
  Button,
  closesKeyboard,
  Column,
  DelayedSearchBar,
  Dropdown,
  H1,
  ScreenContainer,
  useFound,
  useIsLow,
} from '@/components'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import type { AthleteSelectionParams, ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { device } from '@/platform/device'
import { useAccounts, maySee, useUser } from '@/session'
import { useSettings } from '@/settings'
import { keepFresh } from '@/state'
import { useSecureStorage } from '@/storage'
import { useTheme } from '@/theme'

import { AthleteSelection } from '../AthleteSelection'
import { useGroups } from '../GroupsProvider'
import { type AthleteListProps, AthleteTable } from './athleteSelection/AthleteTable'
import { AthleteTiles } from './athleteSelection/AthleteTiles'
import { useSelectionActions } from './athleteSelection/useSelectionActions'
import { DisplayRow } from './DisplayRow'
import { MissingGroup } from './MissingGroup'
import { SwitchGroupSheet } from './switchGroup/SwitchGroupSheet'
import { useDisplay } from './useDisplay'

/** Milliseconds. */
const SEARCH_PAUSE = 500
/**
 * One shared object, so that params keeps its identity between renders when the screen is used
 * without a route.
 */
const NO_PARAMS: AthleteSelectionParams = {}

/** Where a coach chooses whom an entry is about. At a kiosk the athletes choose themselves. */
export const AthleteSelectionScreen = ({ route }: Partial<ScreenProps<'AthleteSelection'>>) => {
  const params = route?.params ?? NO_PARAMS
  // The key makes a change of form mount a new view. Without it the selection below, which is
  // created once per mount, would go on serving the former form.
  return <SelectionView key={params.formId} params={params} />
}

const SelectionView = observer(({ params }: { params: AthleteSelectionParams }) => {
  const { t } = useTranslation()
  const [groups, kiosk, settings, user] = [useGroups(), useKioskMode(), useSettings(), useUser()]
  const storage = useSecureStorage()
  // The initializer runs on the first render only; later changes of these arguments don't reach
  // the selection.
  const [selection] = useState(() => new AthleteSelection({ groups, kiosk, settings, storage, user }, params.formId))
  // What start returns becomes the cleanup, so the selection stops when the view unmounts.
  useEffect(() => selection.start(), [selection])
  // The callback has to be memoized, or the effect would run again after each render and ask for
  // the group every time.
  useFocusEffect(
    useCallback(() => {
      // Asks at once on gaining focus; keepFresh then takes over, and its return value ends that
      // when focus is lost.
      void groups.followCurrentGroup()
      return keepFresh(() => void groups.followCurrentGroup())
    }, [groups]),
  )
  const groupSheet = useRef<BottomSheetModal>(null)
  const actions = useSelectionActions({ groupSheet, params, selection })

  // The count stays undefined until the selection is known, so the row above the list shows no
  // number instead of a misleading 0. The bottom inset is left out where the screen stands above
  // tabs.
  return (
    <ScreenContainer showBackButton screenName={t('screens.athlete-selection.title')}>
      <BelowHead
        head={
          <>
            <Head selection={selection} onSwitchGroup={actions.switchGroup} />
            <DisplayRow athleteCount={selection.isKnown ? selection.listed.length : undefined}>
              {selection.rule && <CompletionMenu selection={selection} />}
            </DisplayRow>
          </>
        }
      >
        <People actions={actions} selection={selection} />
      </BelowHead>
      <SafeAreaView edges={useContext(AboveTabsContext) ? [] : ['bottom']}>
        {!selection.isKiosk && <EnterDataButton selection={selection} onPress={() => actions.enterData()} />}
      </SafeAreaView>
      {maySee(user, 'groups') && <SwitchGroupSheet switchGroupsSheetRef={groupSheet} />}
    </ScreenContainer>
  )
})

/** A list that scrolls by itself. Where there is little room its head scrolls away, and the list gets all of it. */
const BelowHead = ({ head, children }: PropsWithChildren<{ head: ReactNode }>) => {
  const { applyStyle } = useTheme()
  const isLow = useIsLow()
  // Height of the visible area, 0 until the first layout reports it.
  const [room, setRoom] = useState(0)
  // On a low screen the list is as high as the whole visible area. With 300 of room and a head of
  // 120 the content is 420 high, so scrolling by 120 moves the head out and the list fills the
  // view. Otherwise scrolling is off and the list takes what the head leaves.
  return (
    <ScrollView
      {...closesKeyboard}
      contentContainerStyle={!isLow && applyStyle('flex-1')}
      keyboardShouldPersistTaps="handled"
      scrollEnabled={isLow}
      style={applyStyle('flex-1')}
      onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.height)}
    >
      {head}
      <View style={isLow ? { height: room } : applyStyle('flex-1')}>{children}</View>
    </ScrollView>
  )
}

const People = observer(({ selection, actions }: Pick<AthleteListProps, 'selection' | 'actions'>) => {
  const { applyStyle } = useTheme()
  const { display } = useDisplay()
  const hasProfiles = useUser().hasPermission('Profile Data')
  const showsUUID = useIsFeatureEnabled('enable-uuid-on-kiosk-athlete-screen')
  // Has to stay above the early return below, since hooks must run in the same order on every
  // render.
  useFound(selection.search, selection.visible.length)
  if (!selection.isKnown) {
    return (
      <View style={applyStyle('flex-1')}>
        <MissingGroup />
      </View>
    )
  }
  // Both lists take the same props, so switching the display leaves the selection and its ticks
  // untouched.
  const List = display === 'grid' ? AthleteTiles : AthleteTable
  return <List actions={actions} hasProfiles={hasProfiles} selection={selection} showsUUID={showsUUID} />
})

const Head = observer(({ selection, onSwitchGroup }: { selection: AthleteSelection; onSwitchGroup: () => void }) => {
  const { applyStyle, getSize } = useTheme()
  const { t } = useTranslation()
  const { currentAccount } = useAccounts()
  const canSwitch = maySee(useUser(), 'groups') && !useOffline().isOfflineMode
  // The name's minimum width grows with the font scale, so with large text the button wraps to the
  // next line instead of squeezing the name. A new listNumber remounts the search bar, which drops
  // the typed text.
  return (
    <View style={applyStyle('gap-3 px-4 pt-4')}>
      <View style={applyStyle('flex-row flex-wrap items-center gap-3')}>
        <View style={[applyStyle('flex-1'), { minWidth: getSize('w-36') * device.fontScale }]}>
          {/* Large texts leave the people little room. */}
          {device.fontScale < 1.5 && <Body numberOfLines={1}>{currentAccount?.applicationName}</Body>}
          <H1>{useGroups().currentGroup?.name}</H1>
        </View>
        {canSwitch && (
          <Button type="pill" variant="pill" onPress={onSwitchGroup}>
            {t('screens.athlete-selection.switch')}
          </Button>
        )}
      </View>
      <DelayedSearchBar
        key={selection.listNumber}
        pause={SEARCH_PAUSE}
        placeholder={t('screens.athlete-selection.search-placeholder')}
        onSearch={selection.searchFor}
      />
    </View>
  )
})

/** Draws itself: the rest of the screen need not follow the search and each tick. */
const EnterDataButton = observer(({ selection, onPress }: { selection: AthleteSelection; onPress: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const isLow = useIsLow()
  const isNobodyChosen = selection.selected.size === 0
  // A disabled button would only take room from the list on a low screen, so it appears there with
  // the first tick.
  if (isNobodyChosen && isLow) return null
  return (
    <Column style={applyStyle('px-4 py-3')}>
      <Button disabled={isNobodyChosen} testID="enter-data-button" onPress={onPress}>
        {t('screens.athlete-selection.enter-data', { people: selection.chosen.userIds.length })}
      </Button>
    </Column>
  )
})

/** At a kiosk: who has made the entries that are expected, or who hasn't. */
const CompletionMenu = observer(({ selection: { filter, setFilter } }: { selection: AthleteSelection }) => {
  const { t } = useTranslation()
  // The const assertion keeps the two values as literal types, which setFilter and the translation
  // keys rely on.
  const options = (['completed', 'incomplete'] as const).map((value) => ({
    value,
    label: t(`screens.athlete-selection.${value}`),
  }))
  // With the filter at "all" no option matches, so the closing badge is absent. With "completed"
  // it shows that label, and pressing it returns to "all".
  const chosen = options.find(({ value }) => value === filter)
  return (
    <>
      <Dropdown
        customSelectButton={<Badge rightIcon="chevron-down">{t('screens.athlete-selection.show')}</Badge>}
        name="completion"
        options={options}
        onChange={setFilter}
      />
      {chosen && (
        <Badge rightIcon="close" onPress={() => setFilter('all')}>
          {chosen.label}
        </Badge>
      )}
    </>
  )
})
