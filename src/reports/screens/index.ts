import type { ScreenRegistry } from '@/navigation'

import { CreateReportAthleteScreen } from './CreateReportAthleteScreen'
import { CreateReportDateScreen } from './CreateReportDateScreen'
import { CreateReportFormScreen } from './CreateReportFormScreen'
import { DashboardViewScreen } from './DashboardViewScreen'
import { ReportListScreen } from './ReportListScreen'
import { ReportViewScreen } from './ReportViewScreen'

export const DashboardScreens: ScreenRegistry<'DashboardView'> = {
  DashboardView: () => DashboardViewScreen,
}

export const ReportsScreens: ScreenRegistry<
  'ReportView' | 'ReportList' | 'CreateReportAthlete' | 'CreateReportForm' | 'CreateReportDate'
> = {
  ReportView: () => ReportViewScreen,
  ReportList: () => ReportListScreen,
  CreateReportAthlete: () => CreateReportAthleteScreen,
  CreateReportForm: () => CreateReportFormScreen,
  CreateReportDate: () => CreateReportDateScreen,
}

export { DashboardListScreen } from './DashboardListScreen'
export { ReportListScreen }
