/*
 * Shows how the sync with Apple Health stands, starts one by hand, and leads to the choice of
 * forms and to the Health app. The panel and the list of errors each observe the state from
 * `useHealthKit`, so a running sync redraws them and not the whole screen. A press hands `syncAll`
 * a question for the user. Errors show up twice: some make the panel call the sync incomplete, and
 * the texts for them all stand in the footer.
 */
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'
import Animated from 'react-native-reanimated'

import {
  Alert,
  AnimatedSectionList,
  Body,
  Button,
  Icon,
  ListItem,
  ScreenContainer,
  Toastie,
  useAnnouncement,
  useTurning,
} from '@/components'
import { useTranslation } from '@/i18n'
import { type ScreenProps, useAppNavigation } from '@/navigation'
import { dialogs } from '@/platform/dialogs'
import { links } from '@/platform/links'
import { useTheme } from '@/theme'

import { errorTexts, useHealthKit } from '../health'
import { SyncProgress } from './health/SyncProgress'

/** Milliseconds of a turn. */
const TURN = 1000

/** How the sync with Apple Health stands, and the way to start one. */
export const HealthKitConfigurationScreen = observer(({ navigation }: ScreenProps<'HealthKitConfiguration'>) => {
  const { t } = useTranslation()
  // Each section has one empty item: what it shows comes from `renderSection`, not from the data.
  const sections = [
    { data: [null], renderSection: () => <SyncPanel /> },
    { data: [null], renderSection: () => <Choices /> },
  ]
  // Back names the list of apps, because the screen before may be the one that asked for access,
  // which has done its work by then.
  return (
    <ScreenContainer
      description={t('screens.healthkit.configuration.description')}
      screenName={t('screens.healthkit.permissions.title')}
      showBackButton
      onPressBack={() => navigation.navigate('ConnectedApps')}
    >
      <AnimatedSectionList ListFooterComponent={Errors} disableReset sections={sections} />
    </ScreenContainer>
  )
})

const SyncPanel = observer(() => {
  const { t } = useTranslation()
  const { applyStyle, getColor } = useTheme()
  const { errors, isSyncing, lastSyncTime, syncAll, syncEventsCompleted, syncEventsTotal } = useHealthKit()
  const turning = useTurning(isSyncing ? TURN : undefined)
  // Others tell what the user has to choose or allow.
  const hasFailed = !isSyncing && errors.some((error) => typeof error === 'object')
  // An earlier sync counts only while no failure stands. During a run `hasFailed` is false, so
  // after an earlier sync the icon is there to turn; in the very first run there is no time yet,
  // and the alert keeps its usual icon.
  const hasSynced = lastSyncTime !== undefined && !hasFailed

  // A run hides the errors, and errors hide the last time. Before any sync, without errors, the
  // title is that of the last sync, but the alert is a warning, since `hasSynced` is false.
  const title = isSyncing ? 'syncing' : hasFailed ? 'incomplete' : 'last-sync'
  // The sync by hand awaits this when a chosen form has never been synced. The only button
  // resolves the promise and nothing rejects it, so no history is read before the user has allowed
  // it.
  const agree = () =>
    new Promise<void>((resolve) => {
      dialogs.alert(
        t('screens.healthkit.configuration.history-sync-title'),
        t('screens.healthkit.configuration.history-sync-description'),
        [{ text: t('screens.healthkit.configuration.history-sync-allow'), onPress: resolve }],
      )
    })

  // The progress is a percentage: 30 of 120 events give 25. A total of 0 is passed on as it is,
  // which avoids a division by zero.
  return (
    <Alert
      content={
        <Button
          disabled={isSyncing}
          style={applyStyle(isSyncing ? 'mt-4 opacity-50' : 'mt-4')}
          onPress={() => void syncAll(agree)}
        >
          {t('screens.healthkit.configuration.sync-now')}
        </Button>
      }
      customIcon={
        hasSynced ? (
          <Animated.View style={[applyStyle('self-start'), turning]}>
            <Icon color={getColor('text-success-500')} name="sync" />
          </Animated.View>
        ) : undefined
      }
      style={applyStyle('mx-4 my-2')}
      subtitle={
        hasFailed ? (
          t('screens.healthkit.configuration.bring-the-rest')
        ) : (
          <SyncProgress
            isSyncing={isSyncing}
            lastSyncTime={lastSyncTime}
            syncProgress={syncEventsTotal.current && (100 * syncEventsCompleted) / syncEventsTotal.current}
          />
        )
      }
      title={t(`screens.healthkit.configuration.${title}`)}
      type={hasSynced || isSyncing ? 'success' : 'warning'}
    />
  )
})

/**
 * Reads nothing of the sync's state, and so needs no observer.
 */
const Choices = () => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const navigation = useAppNavigation()
  return (
    <View style={applyStyle('px-4 py-2 gap-2')}>
      <ListItem
        description={t('screens.healthkit.configuration.sync-data-points-description')}
        title={t('screens.healthkit.configuration.sync-data-point-title')}
        onPress={() => navigation.navigate('HealthKitFormSelection')}
      />
      <ListItem
        description={
          <>
            <Body>{t('screens.healthkit.configuration.apple-health-permissions-description')}</Body>
            <Body style={applyStyle('underline text-info-400')}>
              {t('screens.healthkit.configuration.apple-health-open-app')}
            </Body>
          </>
        }
        rightElement="none"
        title={t('screens.healthkit.configuration.apple-health-permissions-title')}
        onPress={() => void openHealthApp(t('screens.healthkit.not-opened'))}
      />
    </View>
  )
}

/**
 * Opening rejects where the Health app can't be reached, and the user is told so. The text comes
 * from the caller, as the hook for translations works only inside components.
 */
const openHealthApp = (failure: string) => links.open('x-apple-health://').catch(() => dialogs.alert(failure))

/**
 * Defined outside the screen because the list gets it as a component: one made anew on each render
 * would be mounted anew each time.
 */
const Errors = observer(() => {
  const { applyStyle } = useTheme()
  // The texts also serve as keys below, so no two of them may be alike.
  const texts = errorTexts(useHealthKit().errors)
  useAnnouncement(texts.join(' '))
  return (
    <View style={applyStyle('px-4 py-2 gap-2')}>
      {texts.map((text) => (
        <Toastie key={text} title={text} type="error" />
      ))}
    </View>
  )
})
