import { type NavigationAction, StackActions } from '@react-navigation/native'

import { FormType, ICustomDashboardService, IFormService, IReportService } from '@/api'
import type { AppRoutes } from '@/navigation'
import { splitDashboardName } from '@/reports'

import type { IncomingLink } from './readLink'

type RecordLink = Extract<IncomingLink, { kind: 'record' }>
type PageLink = Extract<IncomingLink, { kind: 'page' }>
/** For somebody who is signed in. */
export type InnerLink = RecordLink | PageLink
type FindScreen = (link: RecordLink) => Promise<NavigationAction | undefined>

const push = <Name extends keyof AppRoutes>(name: Name, params: AppRoutes[Name] & object) =>
  StackActions.push(name, params)

const toPage = ({ page }: PageLink): NavigationAction => ({ payload: page, type: 'NAVIGATE' })

async function findForm(formId: number | undefined, entry: { eventId?: number } = {}) {
  const form = formId ? await IFormService.getById(FormType.EVENT, formId) : null
  if (!form || !formId) return undefined
  return push('FormView', { formId, formIsReadOnly: false, formType: FormType.EVENT, ...entry })
}

async function findDashboard(id: number) {
  const dashboard = id ? await ICustomDashboardService.getById(id) : null
  const dashboardName = dashboard && splitDashboardName(dashboard.name).name
  return dashboardName ? push('DashboardView', { dashboardName, id }) : undefined
}

/** Where each kind of record opens. */
const SCREENS: Readonly<Record<RecordLink['module'], FindScreen>> = {
  form: ({ id }) => findForm(id),
  event: ({ formId, id }) => findForm(formId, { eventId: id }),
  dashboard: ({ id }) => findDashboard(id),
  report: async ({ id }) => {
    const report = await IReportService.findSavedReport(id)
    return report ? push('ReportView', { id, name: report.reportName }) : undefined
  },
}

/** The same without a session on the server: pages of the app itself open, and forms that this device keeps. */
export function findKeptScreen(link: InnerLink, isKept: (formId: number) => boolean) {
  if (link.kind === 'page') return link.page.name === 'DashboardView' ? undefined : toPage(link)
  if (link.module !== 'form' || !isKept(link.id)) return undefined
  return push('FormView', { formId: link.id, formType: FormType.EVENT, isOfflineEntry: true })
}

/** How the app gets to what a link names. Nothing for a record that doesn't exist. */
export const findScreen = async (link: InnerLink): Promise<NavigationAction | undefined> => {
  if (link.kind === 'record') return SCREENS[link.module](link)
  const { page } = link
  return page.name === 'DashboardView' ? findDashboard(page.params.id) : toPage(link)
}
