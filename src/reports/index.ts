export { DashboardsProvider, useDashboards } from './dashboards/DashboardsProvider'
export type { DashboardSummary } from './dashboards/DashboardsStore'
export { splitDashboardName } from './dashboards/splitDashboardName'
export { ReportsProvider, useReports } from './ReportsProvider'
