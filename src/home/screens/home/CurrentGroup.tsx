import { observer } from 'mobx-react-lite'
import { useRef } from 'react'

import { type BottomSheetModal, Button, Card, FailedFetch } from '@/components'
import { useGroups } from '@/groups'
import { SwitchGroupSheet } from '@/groups/screens'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { useUser } from '@/session'
import { useTheme } from '@/theme'

import { Loading } from './WidgetContent'

/** The group that a coach works with, and the way to another one. */
export const CurrentGroup = observer(() => {
  const navigation = useAppNavigation()
  const { secureNavigation } = useKioskMode()
  const sheet = useRef<BottomSheetModal>(null)
  if (!useUser().hasPermission('Groups')) return null

  const openSheet = () => sheet.current?.present()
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
  const groups = useGroups()
  const { currentGroup, currentGroupFailure, isRefreshingGroups } = groups
  if (isRefreshingGroups) return <Loading />
  if (currentGroupFailure && !currentGroup && !isOfflineMode) {
    return <FailedFetch failure={currentGroupFailure} isRow onTryAgain={() => groups.fetchCurrentGroup()} />
  }

  const personCount = currentGroup?.athleteCount
  const countKey = personCount === 1 ? 'screens.home.widgets.person-count' : 'screens.home.widgets.people-count'
  return (
    <Card
      category="folder"
      disabled={isOfflineMode}
      rightSideRender={
        !isOfflineMode && (
          // The whole card is the switch.
          <Button disabled style={applyStyle('mr-3')} variant="pill">
            {t('screens.home.switch')}
          </Button>
        )
      }
      style={isOfflineMode && applyStyle('opacity-50')}
      subtitle={personCount ? t(countKey, { personCount }) : undefined}
      title={currentGroup?.name ?? ''}
      onPress={onPress}
    />
  )
})
