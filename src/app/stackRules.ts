import type { NavigationState, PartialState, Router } from '@react-navigation/native'

type AnyState = NavigationState | PartialState<NavigationState>

/** What stands in front. */
const frontOf = ({ index, routes }: { index?: number | undefined; routes: readonly { name: string }[] }) =>
  routes[index ?? routes.length - 1]?.name ?? ''

/** The name of the deepest route shown: a tab's name while the tabs are on top. */
export const focusedRouteName = (state: AnyState | undefined): string | undefined => {
  const route = state?.routes[state.index ?? state.routes.length - 1]
  return route?.state ? focusedRouteName(route.state) : route?.name
}

/** The stack without the routes of a name, or nothing when it holds none. */
export const withoutRoute = (state: NavigationState, name: string) => {
  const routes = state.routes.filter((route) => route.name !== name)
  return routes.length === state.routes.length ? undefined : { ...state, index: routes.length - 1, routes }
}

/** As much as the rules read of what screens ask for. */
interface AnyAction {
  type: string
  payload?: object
  /** The key of the screen that asks. */
  source?: string
  target?: string
}

interface Door {
  isSignInScreen: (name: string) => boolean
  /** Whether somebody has shown who they are. */
  isSignedIn: () => boolean
  /** What stands in front of a screen that may not show any more. */
  getSignInScreen: () => string
  /** Whether a screen may be seen by whoever stands there: at a kiosk, some are its coach's alone. */
  isForAll: (name: string) => boolean
}

/** Where somebody is asked who they are. It looks closed, so whoever was at work may have gone. */
const asksForPerson = ({ name, params }: { name: string; params?: object | undefined }) =>
  name === 'PIN' ? Object(params).screenStyle !== 'setup' : ['LastLogin', 'Login', 'SSO'].includes(name)

/**
 * What the app's stack does otherwise than the library's, and the one place that decides what may stand in front, whatever
 * has opened, closed or gone back: while nobody is in, only the sign-in's screens.
 */
export const createStackRules = ({ getSignInScreen, isForAll, isSignedIn, isSignInScreen }: Door) => {
  const signInKeys = new Set<string>()

  /** Whoever has left a screen of the sign-in waits for nothing there any more, and whatever comes late leads nowhere. */
  function isLeft({ index, routes }: NavigationState, key: string) {
    for (const route of routes) if (isSignInScreen(route.name)) signInKeys.add(route.key)
    return signInKeys.has(key) && routes[index]?.key !== key
  }

  function withoutOwn<State extends NavigationState>(state: State): State {
    const routes = state.routes.filter(({ name }) => isSignInScreen(name) || isForAll(name))
    return { ...state, index: routes.length - 1, routes }
  }

  const mayShow = (state: Parameters<typeof frontOf>[0]) => isSignedIn() || isSignInScreen(frontOf(state))

  return <State extends NavigationState, Action extends AnyAction>(
    original: Router<State, Action>,
  ): Partial<Router<State, Action>> => {
    function guard(state: State, next: State | PartialState<State> | null) {
      if (!next || mayShow(next)) return next
      if (mayShow(state)) return state
      // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- the navigator gives the new route its key
      return { routes: [...state.routes, { name: getSignInScreen() }] } as unknown as PartialState<State>
    }

    function decide(state: State, action: Action, options: Parameters<typeof original.getStateForAction>[2]) {
      if (action.source !== undefined && isLeft(state, action.source)) return state
      if (action.type === 'NAVIGATE') {
        // Back to a route that the stack already holds: every "back to the form" would make the stack longer.
        return original.getStateForAction(state, { ...action, payload: { ...action.payload, pop: true } }, options)
      }
      if (action.type === 'GO_BACK' && action.source !== undefined) {
        // A second press, or a late answer, would close whatever stands there by then.
        const left = state.routes.find(({ key }) => key === action.source)
        if (!left) return state
        const open = asksForPerson(left) ? withoutOwn(state) : state
        return original.getStateForAction(open, { ...action, target: state.key }, options)
      }
      // A save at a kiosk leads to the list where the next athlete taps their name, and goes back from there.
      if (action.type === 'POP_TO') return original.getStateForAction(withoutOwn(state), action, options)
      return original.getStateForAction(state, action, options)
    }

    return {
      getStateForAction: (state, action, options) => guard(state, decide(state, action, options)),
      // What a screen inside the tabs opens there brings the tabs to the front.
      getStateForRouteFocus(state, key) {
        const next = original.getStateForRouteFocus(state, key)
        return mayShow(next) ? next : state
      },
    }
  }
}
