import type { AppNavigation, RouteName } from '@/navigation'

type State = ReturnType<AppNavigation['getState']>
type NextState = Parameters<AppNavigation['reset']>[0]

/** The key of the tabs tells whose they are: unlike their parameters it stays the same as long as they do. */
const tabsKeyOf = (accountId: number) => `tabs-${accountId}`

/** The account that the app was open for before this sign-in. */
export const formerAccountId = ({ routes }: State) => {
  const [, id] = routes.find(({ name }) => name === 'Tabs')?.key.split('tabs-') ?? []
  return id === undefined ? undefined : Number(id)
}

/** Where people write what is to outlast their session, or read what it has ended under. They bear having no user. */
const KEPT: ReadonlySet<string> = new Set<RouteName>([
  'CreateReportAthlete',
  'CreateReportDate',
  'CreateReportForm',
  'DashboardView',
  'FormView',
  'ProfileScreen',
  'ReportView',
])

/**
 * What is open once somebody has signed in: the home tab, as everything else may be another user's. Only what the same
 * user was at work on when the server ended their session is still there.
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
