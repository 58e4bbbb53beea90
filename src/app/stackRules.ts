import type { NavigationState, PartialState, Router } from '@react-navigation/native'

type AnyState = NavigationState | PartialState<NavigationState>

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

/**
 * `navigate` goes back to a route that the stack already holds. The library would add a second one,
 * and every "back to the form" would make the stack longer.
 */
export const returnToHeldRoutes = <State extends NavigationState, Action extends { type: string; payload?: object }>(
  original: Router<State, Action>,
): Partial<Router<State, Action>> => ({
  getStateForAction: (state, action, options) =>
    original.getStateForAction(
      state,
      action.type === 'NAVIGATE' ? { ...action, payload: { ...action.payload, pop: true } } : action,
      options,
    ),
})
