/*
 * Shows a page of the server in a web view and controls how it is loaded, reloaded and left. The
 * outer screen checks the right and the params and owns the view's ref and loading state, because
 * the refresh button in its header and the page below both use them. `DashboardPage` mounts the
 * view, reloads it when a record has changed, and decides which addresses may open inside.
 * Failures go through `loading.end` and are drawn over the view until a refresh clears them.
 */
import { useFocusEffect } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { type RefObject, useCallback, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { screen } from '@/analytics'
import { appFailure, logFailure } from '@/api'
import { BusyPage, FailedFetch, openURL, RefreshButton, ScreenContainer, useSessionCover } from '@/components'
import { AppConfig, IS_DEV_MODE } from '@/config'
import { useTranslation } from '@/i18n'
import { type DashboardViewParams, type ScreenProps, useAppNavigation } from '@/navigation'
import { useFresh, useOffline } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { orientation } from '@/platform/orientation'
import { PageWebView, type WebViewHandle } from '@/platform/web-view'
import { useAuth, maySee, useUser } from '@/session'
import { useTheme } from '@/theme'

import { staysInside } from '../dashboards/dashboardPage'
import { useDashboards } from '../dashboards/DashboardsProvider'
import { useRecordRequest } from '../dashboards/useRecordRequest'
import { Message } from '../view/ReportTable'

/** Pages know by it that they stand in an app, and what it can do. */
const APP_VERSION_FOR_PAGES = "window.wexloAppVersion = '1.32.2';"

/** Milliseconds that the device takes to turn back. */
const TURNING_TIME = 500

/** A dashboard, which is a page of the server. */
export const DashboardViewScreen = observer(({ route: { params } }: ScreenProps<'DashboardView'>) => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const { isSignedIn } = useAuth()
  const mayRead = maySee(useUser(), 'dashboards')
  // A ref, so that a second press sees it at once without a render. During the wait before
  // leaving, that press would otherwise go back one screen too many.
  const isLeaving = useRef(false)
  const page = useRef<WebViewHandle>(null)
  const loading = useLoading(page)
  const { id, dashboardName } = params
  // An id of 0 or an empty name counts as missing and leads to the message about invalid
  // parameters.
  const mayShow = mayRead && Boolean(id && dashboardName)

  // The turn to portrait begins first and the screen is left 500 milliseconds later, so that the
  // screen before isn't shown while the device is still turning.
  const goBack = () => {
    if (isLeaving.current) return
    isLeaving.current = true
    orientation.lockPortrait()
    setTimeout(() => navigation.goBack(), TURNING_TIME)
  }

  return (
    <ScreenContainer
      showBackButton
      blockContent={isOfflineMode}
      headerRight={
        mayShow && !isOfflineMode ? (
          <RefreshButton isRefreshing={loading.isRefreshing} onPress={loading.refresh} />
        ) : undefined
      }
      screenName={dashboardName || 'Dashboard'}
      onPressBack={goBack}
    >
      {mayShow ? (
        // Behind somebody who is signing in again it waits for the new session.
        isSignedIn && <DashboardPage loading={loading} page={page} params={params} onGiveUp={goBack} />
      ) : (
        <Message>{t(`screens.dashboard.${mayRead ? 'invalid-parameters' : 'no-permissions'}`)}</Message>
      )}
    </ScreenContainer>
  )
})

/**
 * Holds what the header and the page both need to know about loading. `attempt` serves as the key
 * of the web view, so raising it mounts a new one.
 */
function useLoading(page: RefObject<WebViewHandle | null>) {
  /** Another view for each: one that has never shown a page can't load it anew on every phone. */
  const [attempt, setAttempt] = useState(1)
  const [failure, setFailure] = useState<unknown>(null)
  const [isRefreshing, setIsRefreshing] = useState(false)
  const refresh = () => {
    // After a failure the view is replaced: attempt 1 becomes 2 and the page is requested from
    // scratch. Otherwise the view that is there reloads and keeps its place.
    if (failure) {
      setFailure(null)
      setAttempt(attempt + 1)
    } else {
      page.current?.reload()
    }
    // Stays on until `end` is called, which both the view's load and its error do.
    setIsRefreshing(true)
  }
  /** A page that says what has gone wrong loads, too, and may say so first. */
  const end = (problem?: unknown) => {
    // A call without a problem leaves an earlier failure standing. Only `refresh` clears it, or
    // the load of an error page would uncover that page.
    if (problem) setFailure(problem)
    setIsRefreshing(false)
  }
  return { attempt, end, failure, isRefreshing, refresh }
}

interface DashboardPageProps {
  page: RefObject<WebViewHandle | null>
  loading: ReturnType<typeof useLoading>
  params: DashboardViewParams
  onGiveUp: () => void
}

const DashboardPage = observer(({ page, loading, params, onGiveUp }: DashboardPageProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const dashboards = useDashboards()
  const navigation = useAppNavigation()
  const { attempt, failure, refresh } = loading
  // Refs, because these two are read when the screen comes into focus and no render depends on
  // them.
  const wasShown = useRef(false)
  /** A record behind it has changed since the page was loaded. */
  const isOutdated = useRef(false)
  // In focus the page reloads at once. Behind another screen the change is only noted, and the
  // next focus does the reload.
  const openRecord = useRecordRequest(() => {
    if (navigation.isFocused()) refresh()
    else isOutdated.current = true
  })
  const { dashboardName = '', id, refreshOnLoad } = params
  const { cover, onLoad } = useSessionCover(dashboardName)

  // As an effect event it sees the failure and params of the latest render, although the focus
  // callback below has no dependencies. Were they dependencies, each new failure would count as a
  // new focus and start another refresh.
  const onFocus = useEffectEvent(() => {
    screen('DashboardViewScreen', { dashboardId: id, dashboardAccessCount: 0 })
    // At first it is being loaded already.
    if (wasShown.current && (failure || refreshOnLoad || isOutdated.current)) refresh()
    // Set after the check above, so the first focus doesn't reload a page that is just being
    // requested. The note about a changed record is used up here as well.
    wasShown.current = true
    isOutdated.current = false
  })
  useFocusEffect(useCallback(() => onFocus(), []))
  useFresh(refresh)

  // Answers whether the web view may go to an address. Any that doesn't stay inside is offered for
  // opening elsewhere, with the whole address in the question.
  const shouldOpen = (address: string) => {
    if (staysInside(address, (other) => dashboards.isKelvoraURL(other))) return true
    dialogs.alert(
      t('screens.dashboard.external-link-title'),
      `${t('screens.dashboard.external-link-description')} ${address}`,
      [
        { text: t('screens.dashboard.external-link-cancel'), style: 'cancel' },
        { text: t('screens.dashboard.ok'), onPress: () => void openURL(address) },
      ],
    )
    // The answer is given before somebody has pressed a button, so the dashboard stays where it is
    // whichever they choose.
    return false
  }

  // The failure is laid over the web view instead of replacing it, and the session cover comes
  // last so that it lies above both.
  return (
    <SafeAreaView edges={['bottom']} style={applyStyle('flex-1')}>
      <PageWebView
        key={attempt}
        address={dashboards.getDashboardUri(id)}
        isInspectable={IS_DEV_MODE}
        ref={page}
        renderLoading={() => (
          <BusyPage testID="dashboard-loading-spinner" text={t('screens.dashboard.loading')} onGiveUp={onGiveUp} />
        )}
        scriptBeforeLoad={APP_VERSION_FOR_PAGES}
        shouldOpen={shouldOpen}
        style={applyStyle('bg-accent-900')}
        testID="dashboard-webview"
        userAgentAddition={AppConfig.USER_AGENT_ADDITION}
        onError={(message) => {
          logFailure('Dashboard failed to load', message)
          loading.end(appFailure('NotOkayResponse', { message }))
        }}
        onLoad={() => {
          // Ends the refresh first, then lets the session cover know that a page is there.
          loading.end()
          onLoad()
        }}
        onMessage={(text, address) => {
          // A page that has come in the dashboard's place asks for nothing here.
          if (dashboards.isKelvoraURL(address)) void openRecord(text)
        }}
      />
      {Boolean(failure) && (
        <View style={[StyleSheet.absoluteFill, applyStyle('justify-center bg-accent-900')]}>
          <FailedFetch failure={failure} title="" onTryAgain={refresh} />
        </View>
      )}
      {cover}
    </SafeAreaView>
  )
})
