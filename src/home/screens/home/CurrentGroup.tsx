/*
 * Shows the current group as a card that opens a sheet for switching to another. The outer
 * component owns the sheet and passes the press through the kiosk's navigation guard, and the card
 * reads the group and decides between loading, failure and content. Users who may not see groups
 * get nothing.
 */
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { View } from 'react-native'

import { Body, type BottomSheetModal, Card } from '@/components'
import { useGroups } from '@/groups'
import { MissingGroup, SwitchGroupSheet } from '@/groups/screens'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { maySee, useUser } from '@/session'
import { useTheme } from '@/theme'

import { Loading } from './WidgetContent'

/** The group that a coach works with, and the way to another one. */
export const CurrentGroup = observer(() => {
  const navigation = useAppNavigation()
  const { secureNavigation } = useKioskMode()
  const sheet = useRef<BottomSheetModal>(null)
  // Must stay below all the hooks, useUser in this line included, so that their number is the same
  // whether or not the card is shown.
  if (!maySee(useUser(), 'groups')) return null

  const openSheet = () => sheet.current?.present()
  // Has two ways to the sheet: the first opens it right here, the second goes to the Home tab
  // before it does.
  const switchGroup = () =>
    secureNavigation(navigation, openSheet, () => {
      navigation.navigate('Tabs', { screen: 'Home' })
      openSheet()
    })

  return (
    <>
      <GroupCard onPress={switchGroup} />
      <SwitchGroupSheet switchGroupsSheetRef={sheet} />
    </>
  )
})

const GroupCard = observer(({ onPress }: { onPress: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const { currentGroup, currentGroupFailure, isRefreshingGroups } = useGroups()
  // The card stays while somebody looks around in the sheet, which gives the focus back to it.
  if (isRefreshingGroups && !currentGroup) return <Loading />
  // A failure replaces the card only if there is no group. A group that is already known stays on
  // view and can be switched.
  if (currentGroupFailure && !currentGroup) return <MissingGroup isRow />

  // Without a group the empty object lets the name fall back to the text for none, and the count
  // stays undefined.
  const { athleteCount: personCount, name = t('components.switch-group-sheet.no-group') } = currentGroup ?? {}
  const countKey = personCount === 1 ? 'screens.home.widgets.person-count' : 'screens.home.widgets.people-count'
  // A count of 0 is left out like an unknown one, 1 takes the singular text and 2 the plural.
  const people = personCount ? t(countKey, { personCount }) : undefined
  // Serves both the mark on the card and its label, which reads like "Juniors, 12 people, Switch".
  // Offline both leave it out, as the card is disabled.
  const switchText = t('screens.home.switch')
  return (
    <Card
      aria-label={[name, people, !isOfflineMode && switchText].filter(Boolean).join(', ')}
      category="folder"
      disabled={isOfflineMode}
      rightSideRender={
        !isOfflineMode && (
          // It only marks the card, all of which is the switch.
          <View
            aria-hidden
            pointerEvents="none"
            style={applyStyle('mr-3 my-2 rounded-full px-3 py-1 bg-grayscale-600')}
          >
            <Body style={applyStyle('font-medium text-grayscale-50')}>{switchText}</Body>
          </View>
        )
      }
      style={isOfflineMode && applyStyle('opacity-50')}
      subtitle={people}
      title={name}
      onPress={onPress}
    />
  )
})
