/*
 * Builds the clients for alerts, dashboards, performance records, reports, sharing and training
 * blocks from tables that map each operation to the member names of its request body. service
 * turns such a string into a POST whose path comes from the interface name and the key, so
 * renaming either one changes the request that goes out. Where a service keeps records, its table
 * spreads recordsOf first and adds its own operations below, since a later key replaces an equal
 * earlier one. The tables share no state and don't depend on each other's order.
 */
import { recordsOf, service } from './service'

export const IActivatedAlertService = service('IActivatedAlertService', recordsOf('activatedAlert'))

/**
 * The second argument replaces the default plural, which only appends an s: saveMany sends
 * chartPropertieses, where the default would be chartPropertiess.
 */
export const IChartPropertiesService = service('IChartPropertiesService', {
  ...recordsOf('chartProperties', 'chartPropertieses'),
  getSummary: 'filter',
})

/**
 * Acronyms lose their capitals in the path too, so runAnalysis goes to
 * /api/v2/csvexportdataanalysis/runAnalysis.
 */
export const ICSVExportDataAnalysisService = service('ICSVExportDataAnalysisService', {
  printCsv: 'e, emailUsers',
  runAnalysis: 'reportName, reportId, schedule, emailUsers',
})

export const ICSVExportTableModelService = service('ICSVExportTableModelService', {
  createFileFromTableModel: 'description, candidateCsvName, model',
  createFileFromArraySummary: 'description, candidateCsvName, model',
  getDataFromColumns: 'model, columns',
})

export const ICustomDashboardService = service('ICustomDashboardService', {
  ...recordsOf('customDashboard'),
  getSummary: 'filter',
})

export const IDailyReminderRemindedAthletesService = service(
  'IDailyReminderRemindedAthletesService',
  recordsOf('dailyReminderRemindedAthletes', 'dailyReminderRemindedAthleteses'),
)
export const IDailyReminderRemindedGroupsService = service(
  'IDailyReminderRemindedGroupsService',
  recordsOf('dailyReminderRemindedGroups'),
)
export const IDailyReminderService = service('IDailyReminderService', recordsOf('dailyReminder'))
export const IDashboardBuilderScriptsService = service(
  'IDashboardBuilderScriptsService',
  recordsOf('dashboardBuilderScripts'),
)

/**
 * changeOwner and bulkChangeOwner differ in the name of their first member, objectId against
 * objectIds. An empty string, as for getCategories, still makes a POST, only without named
 * members.
 */
export const IDashboardBuilderService = service('IDashboardBuilderService', {
  ...recordsOf('dashboardBuilder'),
  getSummary: 'filter',
  getOwnershipDetails: 'filter',
  getDashboardForBuilder: 'dbbId',
  getOwnershipTotal: 'filter',
  decrypt: 'input',
  encrypt: 'input',
  getCategories: '',
  bulkChangeOwner: 'objectIds, newOwnerId',
  changeOwner: 'objectId, newOwnerId',
})

export const IExpertDataAnalysisService = service('IExpertDataAnalysisService', {
  runAnalysis: 'reportName, reportId, schedule, emailUsers',
})

export const IPDFExportDataAnalysisService = service('IPDFExportDataAnalysisService', {
  runAnalysis: 'reportName, reportId, schedule, emailUsers',
})

/**
 * printReport sends the report itself, printReportFromId only its id. The list of
 * printReportFromId is that of runAnalysis with up as a fifth member, so a call moved from one to
 * the other has to mind the end of the list.
 */
export const IPDFPrintService = service('IPDFPrintService', {
  groupPerformanceProfile: 'settings',
  individualPerformanceProfile: 'settings',
  printEvent: 'e, emailUsers',
  printReport: 'reportName, report, schedule, emailUsers',
  printReportFromId: 'reportName, reportId, schedule, emailUsers, up',
  runAnalysis: 'reportName, reportId, schedule, emailUsers',
})

export const IPerformanceAlertMonitoredAthletesService = service(
  'IPerformanceAlertMonitoredAthletesService',
  recordsOf('performanceAlertMonitoredAthletes', 'performanceAlertMonitoredAthleteses'),
)
export const IPerformanceAlertMonitoredGroupsService = service(
  'IPerformanceAlertMonitoredGroupsService',
  recordsOf('performanceAlertMonitoredGroups'),
)
export const IPerformanceAlertNotifiedUsersService = service(
  'IPerformanceAlertNotifiedUsersService',
  recordsOf('performanceAlertNotifiedUsers'),
)

export const IPerformanceAlertService = service('IPerformanceAlertService', {
  ...recordsOf('performanceAlert'),
  explainNotifiedOfAlerts: '',
})

export const IPerformanceExplanationService = service('IPerformanceExplanationService', {
  ...recordsOf('performanceExplanation'),
  getSummary: 'filter',
})

export const IPerformanceStandardService = service('IPerformanceStandardService', {
  ...recordsOf('performanceStandard'),
  getSummary: 'filter',
  getAdditional: '',
  getAdditionalFromLastSyncTime: 'syncTime',
  getSiteNamesFor: 'applicationId, ids',
  linkToApps: 'id, childSites',
  unlinkFromApps: 'id, childSites',
})

export const IPerformanceSummaryReportService = service(
  'IPerformanceSummaryReportService',
  recordsOf('performanceSummaryReport'),
)

export const IPivotTableDataAnalysisService = service('IPivotTableDataAnalysisService', {
  runAnalysis: 'reportName, reportId, schedule, emailUsers',
})

/**
 * The operations here all send one member, config. What is asked for depends on the key in the
 * path alone, so the NoDefaults variants are requests of their own and not a flag in config.
 */
export const IReportDataService = service('IReportDataService', {
  getDashboardReportData: 'config',
  getEventReportData: 'config',
  getEventReportDataNoDefaults: 'config',
  getProfileReportData: 'config',
  getProfileReportDataNoDefaults: 'config',
})

/**
 * Without recordsOf there is no getById, get or count here, and save takes settings and page
 * instead of a single entity.
 */
export const IReportService = service('IReportService', {
  findSavedReport: 'reportId',
  save: 'settings, page',
  findNamesOfSavedReports: 'userId, applicationId, page',
  findNamesOfSavedReportOnForm: 'userId, applicationId, formId, page',
  getAllReports: '',
  getFrontPageReports: '',
  deleteSavedReport: 'id',
  sendReportTo: 'settings, page, userIds',
  setRowIndicesForReports: 'userId, applicationId, reportsToRows',
})

/**
 * Singular and plural are different body members: linkProfileFormToApp sends subdomain,
 * linkProfileFormToApps sends subdomains. Operations on user-defined databases name their ids
 * formId and formIds as well, so only the key in the path tells which kind of thing an id belongs
 * to.
 */
export const ISharingService = service('ISharingService', {
  sharingEnabled: 'applicationId',
  getSiteNames: '',
  getSharedSiteDataForCurrentUser: 'forAdmin, forBuilder',
  getSiteLinksByType: 'sharingType',
  getSiteNamesForEventForms: 'applicationId, formIds',
  getSiteNamesForProfileForms: 'applicationId, formIds',
  getSiteNamesForUserDefinedDatabases: 'applicationId, formIds',
  getSiteNamesForUsers: 'userIds',
  getSiteSharingForCurrentSite: '',
  copyEventFormToApp: 'formId, subdomain',
  copyPerformanceStandardToApp: 'performanceStandardId, subdomain',
  copyProfileFormToApp: 'formId, subdomain',
  copyUserDefinedDatabaseToApp: 'formId, subdomain',
  linkEventFormToApps: 'formId, subdomains',
  linkProfileFormToApp: 'formId, subdomain',
  linkProfileFormToApps: 'formId, subdomains',
  linkSites: 'sharingMapping',
  linkSitesByType: 'sharingType, linkingData',
  linkUserDefinedDatabaseToApp: 'formId, subdomain',
  linkUserDefinedDatabaseToApps: 'formId, subdomains',
  removeAsChildSites: 'childSites',
  setAsChildSites: 'childSites',
  unlinkEventFormFromApps: 'formId, subdomains',
  unlinkProfileFormFromApps: 'formId, subdomains',
  unlinkUserDefinedDatabaseFromApps: 'formId, subdomains',
})

export const IStartedTrainingBlockService = service('IStartedTrainingBlockService', recordsOf('startedTrainingBlock'))

export const ISummaryDataAnalysisService = service('ISummaryDataAnalysisService', {
  runAnalysis: 'reportName, reportId, schedule, emailUsers',
})

export const ITrainingBlockService = service('ITrainingBlockService', {
  ...recordsOf('trainingBlock'),
  getSummary: 'filter',
})

export const IZeltoFlowMonitoredAthletesService = service(
  'IZeltoFlowMonitoredAthletesService',
  recordsOf('zeltoFlowMonitoredAthletes', 'zeltoFlowMonitoredAthleteses'),
)
export const IZeltoFlowMonitoredGroupsService = service(
  'IZeltoFlowMonitoredGroupsService',
  recordsOf('zeltoFlowMonitoredGroups'),
)

/**
 * Both keys have to stay below the spread: they replace obj and objs from recordsOf with zeltoFlow
 * and zeltoFlows. Above it they would be overwritten, and the bodies would carry the generic
 * names.
 */
export const IZeltoFlowService = service('IZeltoFlowService', {
  ...recordsOf('zeltoFlow'),
  delete: 'zeltoFlow',
  deleteMany: 'zeltoFlows',
})

export const IZeltoSaveMonitoredAthletesService = service(
  'IZeltoSaveMonitoredAthletesService',
  recordsOf('zeltoSaveMonitoredAthletes', 'zeltoSaveMonitoredAthleteses'),
)
export const IZeltoSaveMonitoredGroupsService = service(
  'IZeltoSaveMonitoredGroupsService',
  recordsOf('zeltoSaveMonitoredGroups'),
)
/**
 * delete and deleteMany keep the generic obj and objs here, unlike in IZeltoFlowService.
 */
export const IZeltoSaveService = service('IZeltoSaveService', recordsOf('zeltoSave'))
