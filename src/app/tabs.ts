import type { useKioskMode } from '@/kiosk'
import type { TabRoutes } from '@/navigation'
import type { useUser } from '@/session'
import type { AppSettings } from '@/storage'

type TabName = keyof TabRoutes

interface Tab {
  name: TabName
  label: 'home' | 'activity' | 'add-data' | 'dashboards' | 'reports' | 'settings'
  icon: 'home' | 'history' | 'plus' | 'chart-timeline-variant-shimmer' | 'text-search' | 'cog'
}

const addData = (name: 'FormList' | 'AthleteSelection'): Tab => ({ icon: 'plus', label: 'add-data', name })
const dashboards: Tab = { icon: 'chart-timeline-variant-shimmer', label: 'dashboards', name: 'DashboardList' }
const reports: Tab = { icon: 'text-search', label: 'reports', name: 'ReportList' }
const activity: Tab = { icon: 'history', label: 'activity', name: 'RecentActivity' }

/** The tabs that this user gets, from left to right. */
export const tabsFor = (
  user: Pick<ReturnType<typeof useUser>, 'getRole' | 'hasPermission'>,
  { isKiosk }: Pick<ReturnType<typeof useKioskMode>, 'isKiosk'>,
  { athleteSelectionFirst }: Pick<AppSettings, 'athleteSelectionFirst'>,
): Tab[] => {
  const tabs: (Tab | false)[] = [{ icon: 'home', label: 'home', name: 'Home' }]
  if (isKiosk) {
    tabs.push(addData('FormList'))
  } else if (user.getRole() === 'coach') {
    tabs.push(
      user.hasPermission('Enter Data') && addData(athleteSelectionFirst ? 'AthleteSelection' : 'FormList'),
      user.hasPermission('Dashboards Read') && dashboards,
      user.hasPermission('Reports') && reports,
    )
  } else {
    tabs.push(
      (user.hasPermission('Athlete History') || user.hasPermission('Recent Entries')) && activity,
      user.hasPermission('Enter Data') && addData('FormList'),
      user.hasPermission('Dashboards Read') && dashboards,
    )
  }
  tabs.push({ icon: 'cog', label: 'settings', name: 'Settings' })
  return tabs.filter((tab) => tab !== false)
}
