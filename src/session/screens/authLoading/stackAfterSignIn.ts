import type { AppNavigation } from '@/navigation'

type State = ReturnType<AppNavigation['getState']>
type NextState = Parameters<AppNavigation['reset']>[0]

/** The key of the tabs tells whose they are: unlike their parameters it stays the same as long as they do. */
const tabsKeyOf = (accountId: number) => `tabs-${accountId}`

/** Where people write what is to outlast their session. These screens stay as they are without a user. */
const FORMS = new Set(['FormView', 'ProfileScreen'])

/**
 * What is open once somebody has signed in: the home tab alone, as everything else may be another user's. Only a form
 * that the same user was filling in when the server ended the session is still there.
 */
export function stackAfterSignIn(state: State, accountId: number | undefined, migratedFrom?: string): NextState {
  const { routes } = state
  const form = routes.findLastIndex(({ name }) => FORMS.has(name))
  const tabsKey = accountId === undefined ? {} : { key: tabsKeyOf(accountId) }
  const isSameUser = routes.some(({ key }) => key === tabsKey.key)
  if (form >= 0 && isSameUser) return { ...state, index: form, routes: routes.slice(0, form + 1) }
  const home = { params: migratedFrom && { migratedFrom }, screen: 'Home' }
  return { routes: [{ ...tabsKey, name: 'Tabs', params: home }] }
}
