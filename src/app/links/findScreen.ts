import { type NavigationAction, StackActions } from '@react-navigation/native'

import { FormType, ICustomDashboardService, IFormService, IReportService } from '@/api'
import type { AppRoutes } from '@/navigation'

import type { IncomingLink } from './readLink'

type RecordLink = Extract<IncomingLink, { kind: 'record' }>
type FindScreen = (link: RecordLink) => Promise<NavigationAction | undefined>

const push = <Name extends keyof AppRoutes>(name: Name, params: AppRoutes[Name] & object) =>
  StackActions.push(name, params)

async function findForm(formId: number | undefined, entry: { eventId?: number } = {}) {
  const form = formId ? await IFormService.getById(FormType.EVENT, formId) : null
  if (!form || !formId) return undefined
  return push('FormView', { formId, formIsReadOnly: false, formType: FormType.EVENT, ...entry })
}

/** Where each kind of record opens. */
const SCREENS: Readonly<Record<RecordLink['module'], FindScreen>> = {
  form: ({ id }) => findForm(id),
  event: ({ formId, id }) => findForm(formId, { eventId: id }),
  dashboard: async ({ id }) => {
    const dashboard = await ICustomDashboardService.getById(id)
    return dashboard ? push('DashboardView', { dashboardName: dashboard.name, id }) : undefined
  },
  report: async ({ id }) => {
    const report = await IReportService.findSavedReport(id)
    return report ? push('ReportView', { id, name: report.reportName }) : undefined
  },
}

/** How the app gets to what a link names. Nothing for a record that doesn't exist. */
export const findScreen = async (
  link: RecordLink | Extract<IncomingLink, { kind: 'page' }>,
): Promise<NavigationAction | undefined> =>
  link.kind === 'page' ? { payload: link.page, type: 'NAVIGATE' } : SCREENS[link.module](link)
