import type { AppNavigation } from '@/navigation'

type State = ReturnType<AppNavigation['getState']>
type NextState = Parameters<AppNavigation['reset']>[0]

/** The key of the tabs tells whose they are: unlike their parameters it stays the same as long as they do. */
const tabsKeyOf = (accountId: number) => `tabs-${accountId}`

/** Where people write what is to outlast their session, or read what it has ended under. They bear having no user. */
const KEPT = new Set(['DashboardView', 'FormView', 'ProfileScreen'])

/**
 * What is open once somebody has signed in: the home tab alone, as everything else may be another user's. Only a form
 * that the same user was filling in when the server ended the session is still there, or a dashboard.
 */
export function stackAfterSignIn(state: State, accountId: number | undefined, migratedFrom?: string): NextState {
  const { routes } = state
  const kept = routes.findLastIndex(({ name }) => KEPT.has(name))
  const tabsKey = accountId === undefined ? {} : { key: tabsKeyOf(accountId) }
  const isSameUser = routes.some(({ key }) => key === tabsKey.key)
  if (kept >= 0 && isSameUser) return { ...state, index: kept, routes: routes.slice(0, kept + 1) }
  const home = { params: migratedFrom && { migratedFrom }, screen: 'Home' }
  return { routes: [{ ...tabsKey, name: 'Tabs', params: home }] }
}
