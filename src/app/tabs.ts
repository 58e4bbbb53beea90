/*
 * Works out the tab bar from the user's role and permissions, kiosk mode and one app setting. Home
 * and Settings frame the result in every case; what stands between them is either a single fixed
 * tab or the guarded tabs that the user is offered.
 */
import type { useKioskMode } from '@/kiosk'
import type { TabRoutes } from '@/navigation'
import { type GuardedPart, isOffered, type Viewer } from '@/session'
import type { AppSettings } from '@/storage'

type TabName = keyof TabRoutes

interface Tab {
  name: TabName
  label: 'home' | 'activity' | 'add-data' | 'dashboards' | 'reports' | 'settings'
  icon: 'home' | 'history' | 'plus' | 'chart-timeline-variant-shimmer' | 'text-search' | 'cog'
}

/**
 * Both ways to enter data look the same in the bar; only the screen behind the tab differs.
 */
const addData = (name: 'FormList' | 'AthleteSelection'): Tab => ({ icon: 'plus', label: 'add-data', name })

/** The tabs that this user gets, from left to right. */
export const tabsFor = (
  user: Viewer,
  { isKiosk }: Pick<ReturnType<typeof useKioskMode>, 'isKiosk'>,
  { athleteSelectionFirst }: Pick<AppSettings, 'athleteSelectionFirst'>,
): Tab[] => {
  // The setting counts for coaches only: an athlete gets FormList even when it is on.
  const startsWithAthletes = user.getRole() === 'coach' && athleteSelectionFirst
  const guarded: [GuardedPart, Tab][] = [
    ['activity', { icon: 'history', label: 'activity', name: 'RecentActivity' }],
    ['dataEntry', addData(startsWithAthletes ? 'AthleteSelection' : 'FormList')],
    ['dashboards', { icon: 'chart-timeline-variant-shimmer', label: 'dashboards', name: 'DashboardList' }],
    ['reports', { icon: 'text-search', label: 'reports', name: 'ReportList' }],
  ]
  // A kiosk skips the check of permissions, so its FormList is there even for a user without
  // rights.
  return [
    { icon: 'home', label: 'home', name: 'Home' },
    ...(isKiosk ? [addData('FormList')] : guarded.filter(([part]) => isOffered(user, part)).map(([, tab]) => tab)),
    { icon: 'cog', label: 'settings', name: 'Settings' },
  ]
}
