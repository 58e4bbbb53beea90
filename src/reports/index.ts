export { DashboardsProvider, useDashboards } from './dashboards/DashboardsProvider'
export type { DashboardCategory, DashboardSummary } from './dashboards/DashboardsStore'
export { ReportsProvider, useReports } from './ReportsProvider'
