import type { ScreenRegistry } from '@/navigation'

import { CreateReportAthleteScreen } from './CreateReportAthleteScreen'
import { CreateReportDateScreen } from './CreateReportDateScreen'
import { CreateReportFormScreen } from './CreateReportFormScreen'
import { DashboardViewScreen } from './DashboardViewScreen'
import { ReportListScreen } from './ReportListScreen'
import { ReportViewScreen } from './ReportViewScreen'

export const DashboardScreens = {
  DashboardView: () => DashboardViewScreen,
} satisfies ScreenRegistry

export const ReportsScreens = {
  ReportView: () => ReportViewScreen,
  ReportList: () => ReportListScreen,
  CreateReportAthlete: () => CreateReportAthleteScreen,
  CreateReportForm: () => CreateReportFormScreen,
  CreateReportDate: () => CreateReportDateScreen,
} satisfies ScreenRegistry

export { DashboardListScreen } from './DashboardListScreen'
export { ReportListScreen }
