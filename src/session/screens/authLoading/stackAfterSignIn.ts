import type { AppNavigation } from '@/navigation'

type State = ReturnType<AppNavigation['getState']>
type NextState = Parameters<AppNavigation['reset']>[0]
type Route = State['routes'][number]

const ownerOf = ({ name, params }: Route) => (name === 'Tabs' ? Object(params).accountId : undefined)

/**
 * What is open once somebody has signed in: the home tab alone, as everything else may be another user's. Only a form
 * that the same user was filling in when the server ended the session is still there.
 */
export function stackAfterSignIn(state: State, accountId: number | undefined, migratedFrom?: string): NextState {
  const { routes } = state
  const form = routes.findLastIndex(({ name }) => name === 'FormView')
  const isSameUser = accountId !== undefined && routes.some((route) => ownerOf(route) === accountId)
  if (form >= 0 && isSameUser) return { ...state, index: form, routes: routes.slice(0, form + 1) }
  const home = { accountId, params: migratedFrom && { migratedFrom }, screen: 'Home' }
  return { routes: [{ name: 'Tabs', params: home }] }
}
