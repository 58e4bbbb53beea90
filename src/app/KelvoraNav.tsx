/*
 * Draws the app's root stack from one table of screens and ties the session, the connection and
 * the kiosk to it. The stack's rules get the stores through callbacks, so they can read the
 * current state whenever they are asked. Beside the stack, one reaction checks the session
 * whenever the app is online and authenticated, and another pushes the route that was waiting for
 * a reconnect. Changes of the navigation state end in onStateChange, which takes a left PIN screen
 * out of the stack and reports the newly focused name to analytics.
 */
import { NavigationContainer, type NavigationState, StackActions } from '@react-navigation/native'
import { createNativeStackNavigator, type NativeStackNavigationOptions } from '@react-navigation/native-stack'
import { reaction } from 'mobx'
import { useEffect, useRef, useState } from 'react'

import { ldIdentify, screen } from '@/analytics'
import { FormScreens } from '@/forms/entry/screens'
import { GroupsScreens } from '@/groups/screens'
import { HomeScreens } from '@/home/screens'
import { useKioskMode } from '@/kiosk'
import { type AllScreens, navigationRef, type RouteName } from '@/navigation'
import { useOffline } from '@/offline'
import { lifecycle } from '@/platform/lifecycle'
import { monitoring } from '@/platform/monitoring'
import { orientation } from '@/platform/orientation'
import { DashboardScreens, ReportsScreens } from '@/reports/screens'
import { useAccounts, useAuth } from '@/session'
import { AuthScreens } from '@/session/screens'
import { SettingsScreens } from '@/settings/screens'

import { DeeplinkController } from './links/DeeplinkController'
import { followRegion } from './followRegion'
import { HeldBackNotice } from './HeldBackNotice'
import { KelvoraTabs } from './KelvoraTabs'
import { ScreenBoundary } from './ScreenBoundary'
import { checkSession } from './sessionCheck'
import { createStackRules, focusedRouteName, withoutRoute } from './stackRules'

const Stack = createNativeStackNavigator()

/** In the order of the stack. The compiler names a route that has no screen: opening it would do nothing. */
const SCREENS: object = {
  ...AuthScreens,
  Tabs: () => KelvoraTabs,
  ...HomeScreens,
  ...FormScreens,
  ...DashboardScreens,
  ...ReportsScreens,
  ...SettingsScreens,
  ...GroupsScreens,
} satisfies AllScreens

/**
 * Sign-in screens and the tabs can't be swiped away, since going back from them would leave the
 * flow they start. A name in none of these groups gets an empty object and so keeps the
 * navigator's defaults.
 */
const swipesOf = (name: string): NativeStackNavigationOptions => {
  if (name === 'Tabs' || name in AuthScreens) return { gestureEnabled: false }
  // From iOS 26 on, a swipe anywhere would go back: also one that moves a slider, or closes a row that was swiped aside.
  return name in FormScreens || name in SettingsScreens ? { fullScreenGestureEnabled: false } : {}
}

const ROTATING_ROUTES = new Set(['DashboardView', 'ReportView'])

const allowOrientation = (state: NavigationState) => {
  // Only the route on top of this stack counts, not a tab inside 'Tabs'. A missing route becomes
  // '', which isn't in the set, so the screen is locked to portrait.
  if (ROTATING_ROUTES.has(state.routes[state.index]?.name ?? '')) orientation.allowAll()
  else orientation.lockPortrait()
}

/** What a team uses at a kiosk. All others are its coach's. */
const TEAM_SCREENS: ReadonlySet<string> = new Set<RouteName>(['Tabs', 'AthleteSelection', 'FormList', 'FormView'])

/** The app's one stack with all its screens, and what follows from moving between them. */
export const KelvoraNav = () => {
  const accounts = useAccounts()
  const auth = useAuth()
  const kiosk = useKioskMode()
  const offline = useOffline()
  // Taken at the first render, because a navigator reads its initial route only when it mounts.
  // Later values reach the rules through getSignInScreen.
  const [firstRoute] = useState(accounts.signInScreen)
  // Made once, so the navigator gets the same router function at every render.
  const [rules] = useState(() =>
    createStackRules({
      getSignInScreen: () => accounts.signInScreen,
      isSignedIn: () => auth.isSignedIn,
      isSignInScreen: (name) => name in AuthScreens,
      isForAll: (name) => !kiosk.isKiosk || TEAM_SCREENS.has(name),
    }),
  )
  const lastRouteName = useRef<string | undefined>('Unknown')

  // `void` keeps the promise from being returned: React would take it for a cleanup function.
  useEffect(() => void ldIdentify('application'), [])

  // followRegion returns its own stop function, or undefined on the web, and React calls that on
  // unmount.
  useEffect(followRegion, [])

  useEffect(
    () =>
      reaction(
        () => offline.isOnline && auth.isAuthed,
        (isSignedIn) => {
          // Runs on mount if both conditions hold already, and again each time they come true,
          // such as after a lost connection.
          if (isSignedIn) void checkSession(auth)
        },
        { fireImmediately: true },
      ),
    [auth, offline],
  )

  useEffect(
    () =>
      reaction(
        () => offline.reconnectNavScreen,
        (route) => {
          if (!route || !navigationRef.isReady()) return
          // Cleared before the push, so that the same route counts as a change when it's set
          // again. The run that this causes ends at the check above.
          offline.setReconnectNavScreen(null)
          // The push is handed over as a callback, so the kiosk decides whether and when it
          // happens. A push adds a new entry even where a screen of that name is open.
          kiosk.secureNavigation(navigationRef, () =>
            navigationRef.dispatch(StackActions.push(route, { offlineReconnecting: true })),
          )
        },
      ),
    [kiosk, offline],
  )

  // The root state can be read only from here on. The first screen's name is remembered without
  // being reported.
  const onReady = () => {
    monitoring.trackViews(navigationRef)
    lifecycle.hideSplash()
    lastRouteName.current = focusedRouteName(navigationRef.getRootState())
  }

  const onStateChange = () => {
    const state = navigationRef.getRootState()
    if (!state) return
    const name = focusedRouteName(state)
    const previousName = lastRouteName.current
    // Resetting the stack comes back here at once, so the name is remembered first.
    lastRouteName.current = name
    // PIN stays while it has focus. Once another screen has it, the stack is replaced by one
    // without PIN, so going back can't lead there. withoutRoute must return nothing when there is
    // no PIN, or each reset would cause the next.
    const pruned = name === 'PIN' ? undefined : withoutRoute(state, 'PIN')
    if (pruned) navigationRef.reset(pruned)
    // Going from PIN to Tabs, the reset calls this handler again, which finds 'Tabs' already
    // remembered and reports nothing. The outer call still holds 'PIN' as the previous name and
    // reports 'Tabs' once.
    if (name !== previousName) screen(name ?? 'Unknown')
  }

  return (
    <NavigationContainer ref={navigationRef} onReady={onReady} onStateChange={onStateChange}>
      <Stack.Navigator
        UNSTABLE_router={rules}
        initialRouteName={firstRoute}
        screenLayout={ScreenBoundary}
        screenListeners={{ state: (event) => allowOrientation(event.data.state) }}
        screenOptions={{ headerShown: false }}
      >
        {Object.entries(SCREENS).map(([name, getScreen]) => (
          <Stack.Screen key={name} getComponent={getScreen} name={name} options={swipesOf(name)} />
        ))}
      </Stack.Navigator>
      <DeeplinkController />
      <HeldBackNotice />
    </NavigationContainer>
  )
}
