/*
 * Shows the home sections in one list, under a header and, where it applies, a row for unsent
 * uploads. At first the sections are held back behind a loading sign until none is awaited or the
 * longest wait is over. From then on they are passed on as they come, and an empty result gives a
 * hint with a button to the widget editor. The same button ends a list that has sections.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { View } from 'react-native'

import { AnimatedSectionList, Body, Button, H4, ScreenContainer } from '@/components'
import { useForms } from '@/forms/entry'
import { useGroups } from '@/groups'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { type TabRoutes, useAppNavigation } from '@/navigation'
import { useFresh, useOfflineQueue } from '@/offline'
import { UploadsRow } from '@/offline/screens'
import { useUser } from '@/session'
import { useTheme } from '@/theme'

import { HomeHeader } from './home/HomeHeader'
import { MigrationModal } from './home/MigrationModal'
import { useHomeSections } from './home/useHomeSections'
import { Loading } from './home/WidgetContent'

/** Milliseconds. One list that doesn't come must not keep people from the others. */
const LONGEST_OPENING = 10_000

/** Where everybody lands: what they use most, one tap away. */
export const HomeScreen = observer(({ route }: { route?: { params?: TabRoutes['Home'] } }) => {
  const { applyStyle } = useTheme()
  const migratedFrom = route?.params?.migratedFrom
  const { sections, isAwaited } = useHomeSections()
  const hasOpened = useOpening(isAwaited)
  // Only the first render decides whether the modal opens. After it is closed, a new render with
  // the same parameter doesn't bring it back.
  const [showsMigration, setShowsMigration] = useState(Boolean(migratedFrom))
  // Also true while the screen is still opening, so there is neither scrolling nor a footer then.
  // The footer's button would otherwise stand twice, as NoWidgets has its own.
  const isEmpty = sections.length === 0 || !hasOpened
  // A coach's save ends here. What waits at a kiosk is the coach's business, behind the PIN.
  const { isKiosk } = useKioskMode()
  const hasUnsent = useOfflineQueue().unsent.length > 0 && !isKiosk
  const [forms, groups] = [useForms(), useGroups()]
  // Neither promise is awaited: what the stores hold is shown meanwhile.
  useFresh(() => {
    void forms.renewForms()
    void groups.followCurrentGroup()
  })

  return (
    <ScreenContainer collapsible customHeader={<HomeHeader />} screenName="Home">
      <AnimatedSectionList
        ListEmptyComponent={hasOpened ? <NoWidgets /> : <Loading />}
        ListFooterComponent={isEmpty ? undefined : <CustomizeHomepageButton />}
        ListHeaderComponent={hasUnsent ? <UploadsRow style={applyStyle('mx-4 mt-4')} /> : undefined}
        scrollEnabled={!isEmpty}
        sections={hasOpened ? sections : []}
        stickySectionHeadersEnabled={false}
      />
      <MigrationModal
        handleClose={() => setShowsMigration(false)}
        isVisible={showsMigration}
        migratedFrom={migratedFrom}
      />
    </ScreenContainer>
  )
})

/** At first all widgets show at once, so that nothing moves under a finger. Later each waits by itself. */
function useOpening(isAwaited: boolean) {
  // With nothing to wait for, the first render is already open and no loading sign flashes up.
  const [hasOpened, setHasOpened] = useState(!isAwaited)
  // Set while rendering, so React renders again with the new value before it shows anything. It
  // only ever goes to true: if lists are awaited again later, the screen stays open.
  if (!hasOpened && !isAwaited) setHasOpened(true)
  // Runs once per mount. If the wait ends after 3 seconds, the line above opens the screen then,
  // and the timer's second true at 10 changes nothing. Clearing it keeps it from firing after the
  // screen is gone.
  useEffect(() => {
    const timer = setTimeout(() => setHasOpened(true), LONGEST_OPENING)
    return () => clearTimeout(timer)
  }, [])
  return hasOpened
}

const NoWidgets = () => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <View style={applyStyle('flex-1 items-center justify-center')}>
      <View style={applyStyle('w-64 gap-2 py-8')}>
        <H4 style={applyStyle('text-center')}>{t('screens.home.empty-widgets.title')}</H4>
        <Body style={applyStyle('text-center')}>{t('screens.home.empty-widgets.description')}</Body>
        <CustomizeHomepageButton />
      </View>
    </View>
  )
}

const CustomizeHomepageButton = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isCoach } = useUser()
  // Going to the editor is handed over as a callback, which leaves it to secureNavigation when it
  // runs.
  const { isKiosk, secureNavigation } = useKioskMode()
  // Whoever else administers the site can still change a kiosk's home.
  if (isKiosk && isCoach) return null
  return (
    <Button
      style={applyStyle('self-center mt-4')}
      type="pill"
      variant="pill"
      onPress={() => secureNavigation(navigation, () => navigation.navigate('EditWidgets'))}
    >
      {t('screens.home.customize-widget')}
    </Button>
  )
})
