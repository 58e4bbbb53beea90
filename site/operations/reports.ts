/*
 * Runs reports over entries, keeps report settings, and reads out dashboards and performance
 * standards. A report either comes complete in the request, where the entries are selected here
 * and shaped by reportData, or is named by the id of saved settings, which runReport carries out.
 * Settings are checked for their shape before they are saved.
 */
import type { ReportSettings } from '../../src/api/records.ts'
import { isRecord } from '../arguments.ts'
import { noAccess, RpcException } from '../refusals.ts'
import { selectEntries } from '../selectEntries.ts'
import { reportData } from '../reportData.ts'
import { runReport } from '../runReport.ts'
import type { Operations } from './call.ts'

export const reportOperations: Operations = {
  'event/runReportAsUserForTime': ({ organisation, args, person }) => {
    const { formId, fieldNames, dateSelection, properties } = args.record('report')
    const settings = isRecord(properties) ? properties : {}
    // Object() turns undefined or null into an empty object, so a report without a date selection,
    // or one without a value, falls back to -1 instead of failing.
    const { maximumResults = -1 } = Object(Object(dateSelection).value)
    const found = selectEntries(organisation.entries, {
      formId: Number(formId),
      userIds: [organisation.person(args.number('currentUser'), person).user.id],
      end: args.number('time'),
    })
    // Only a positive maximum cuts the list: 5 keeps the first five entries selected, while 0 and
    // -1 keep them all. The two columns are shown unless their setting is exactly "No", so missing
    // settings show both.
    return {
      value: reportData(organisation, maximumResults > 0 ? found.slice(0, maximumResults) : found, {
        fieldNames: Array.isArray(fieldNames) ? fieldNames.map(String) : [],
        showsAbout: settings['show-about-column'] !== 'No',
        showsBy: settings['show-by-column'] !== 'No',
      }),
    }
  },

  'performancestandard/get': ({ organisation: { data } }) => ({
    totalCount: data.performanceStandards.length,
    objects: data.performanceStandards,
  }),

  'customdashboard/getSummary': ({ organisation: { data } }) => ({
    totalCount: data.dashboards.length,
    objects: data.dashboards,
  }),

  'customdashboard/getById': ({ organisation: { data }, args }) =>
    data.dashboards.find(({ id }) => id === args.number('id')) ?? null,

  'dashboardbuilder/getDashboardForBuilder': ({ organisation: { data }, args }) =>
    data.dashboards.find(({ id }) => id === args.number('dbbId')) ?? null,

  'report/save': ({ organisation, args, person }) => {
    if (!person.permissions.includes('Reports')) throw noAccess('reports')
    const settings = args.record('settings')
    // Besides refusing bad input, the test narrows the type to what save accepts. The function is
    // declared further down, which works because this runs only after the whole module has loaded.
    if (!isReportSettings(settings)) {
      throw new RpcException('IllegalArgumentException', 'Settings have an id, properties and the fields of a form')
    }
    return organisation.reports.save(settings, args.number('page'))
  },

  'report/findSavedReport': ({ organisation, args }) => organisation.reports.find(args.number('reportId')),

  'report/findNamesOfSavedReports': ({ organisation, args, person }) =>
    organisation.reports.names(organisation.person(args.number('userId'), person).user.id, args.number('page')),

  'event/runReportWithReportSettingsId': ({ organisation, args, person }) => ({
    value: runReport(organisation, organisation.reports.find(args.number('reportSettingsId')), person),
  }),
}

/**
 * At least one form must have fields named. Object() lets a missing formIDToFieldName count as
 * empty, where Object.keys would throw on undefined.
 */
const isReportSettings = (settings: Record<string, unknown>): settings is ReportSettings =>
  typeof settings['id'] === 'number' &&
  isRecord(settings['properties']) &&
  Object.keys(Object(settings['formIDToFieldName'])).length > 0
