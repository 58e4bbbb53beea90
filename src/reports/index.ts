export { DashboardsProvider, useDashboards } from './DashboardsProvider'
export { ReportsProvider, useReports } from './ReportsProvider'
