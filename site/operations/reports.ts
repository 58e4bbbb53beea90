import { isRecord } from '../arguments.ts'
import { selectEntries } from '../selectEntries.ts'
import { reportData } from '../reportData.ts'
import type { Operations } from './call.ts'

export const reportOperations: Operations = {
  'event/runReportAsUserForTime': ({ organisation, args, person }) => {
    const { formId, fieldNames, dateSelection, properties } = args.record('report')
    const settings = isRecord(properties) ? properties : {}
    const { maximumResults = -1 } = Object(Object(dateSelection).value)
    const found = selectEntries(organisation.entries, {
      formId: Number(formId),
      userIds: [organisation.person(args.number('currentUser'), person).user.id],
      end: args.number('time'),
    })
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

  // Nobody has saved a report yet.
  'report/findNamesOfSavedReports': () => [],
}
