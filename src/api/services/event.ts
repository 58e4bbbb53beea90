/*
 * Describes the operations on event entries as one table and hands it to `service` under the name
 * 'IEventService'. A row is usually a comma-separated list of parameter names; three rows are
 * objects instead, which spell out the HTTP method, the path and how the parameters and the answer
 * are handled. Callers pass their arguments by position, and `CalledOperations` types the
 * operations that the app uses in the same order as here. A row holds names but no types, so a
 * change in the order of a row has to be matched in that interface and in the callers.
 */
import { service } from './service'

/**
 * The order of similar rows differs: `getEventsForFormBetween` takes `start, end, formId`, but
 * `getEventsOnFormInTimeRange` takes `formId, start, end`. As an id may be a number, mixed-up
 * arguments like (start, end, 12) instead of (12, start, end) still compile. In `findById` the
 * path names its parameter, so id 42 belongs where `:id` stands. `saveAll` is marked
 * `answersByPlace`, as its answers carry only ids: the third id belongs to the third event sent,
 * and a reordered list would give entries the wrong ids. The relationship rows take the
 * consequence first, then the antecedent.
 */
export const IEventService = service('IEventService', {
  // Reading entries
  doEntriesEnteredByUserForFormBetweenExceedLimit: 'formId, start, finish, limit',
  findBetween: 'userIds, formId, start, finish, offset, limit',
  getEventsForFormBetween: 'start, end, formId',
  getEventsForRange: 'currentUserID, start, end',
  getOverdue: 'currentUserID, forUsers',
  getResponsibleEventsForRange: 'responsibleUserId, forUsers, start, end',
  findFormDataById: 'id',
  getUserIdForEventId: 'eventId',
  findByUserOnDate: 'userId, date',
  findEventsByClienPageId: 'id',
  findEventsFor: 'eventId, availableUsers',
  findEventsForDate: 'start, finish, availableUsers',
  findFormDataByIds: 'ids',
  getEventsForUsersOnForm: 'userIds, formId',
  getEventsForUsersOnFormInTimeRange: {
    method: 'POST',
    path: '/api/v2/event/getEventsForUsersOnFormInTimeRange',
    body: 'userIds, formId, start, end',
    answer: 'list',
  },
  getEventsOnForm: 'formId',
  getEventsOnFormInTimeRange: 'formId, start, end',
  getCurrentStates: 'userIds, formId, field',
  findById: { method: 'GET', path: '/api/v2/event/:id', answer: 'entry' },

  // Previous, most recent and missing values
  findMostRecentData: 'userIds, formId, today',
  findMostRecentDataWithCurrentEvents: 'userIds, formId, today, currentEvents',
  findMostRecentProfileData: 'userIds, formId, today',
  findMostRecentProfileDataWithCurrentEvents: 'userIds, formId, today, currentEvents',
  getRelatedInformationForEvent: 'userId, formId, compareToFormId, today',
  getMissingEventToEnterFor: 'formId, e, field',
  getPrelinkedAndCalculatedBlankEvent: 'formId, eventSubjectAthleteId, today',
  getPrevious: 'userId, formId, today',
  getMissingEventsToEnterFor: 'formId, events, field',
  getPreviousWithMultipleUsers: 'userIds, formId, today',

  // Summaries
  getLatestEventsAndDirectionOfChange: 'users, summaryReportId',
  getLatestEventsAndDirectionOfChangeForEachId: 'users, summaryReportIds',
  getHistorySummary: 'currentUser, summary',
  findSummariesForUser: 'currentUser, start, end, offset, limit',
  findSummariesByFormForUser: 'userId, formId, offset, limit',
  getSummariesOfIncomingRelatedEvents: 'formDataId',
  updateSummary: 'summary',

  // Saving and changing entries
  saveEventAndAttachments: 'formData',
  save: 'event, metadata',
  saveIEvent: 'event',
  saveEventAndAttachmentsAndUpdateLinkedValues: 'event',
  saveAndUpdateLinkedValues: 'event',
  syncAllOnForm: 'formId',
  updateEventTime: 'id, startTime, endTime',
  saveAllEventAndAttachments: 'eventsAndAttachments',
  saveAll: { method: 'POST', path: '/api/v2/event/saveAll', body: 'events, metadata', answersByPlace: true },
  saveAllIEvents: 'events',
  saveEventArrayAndUpdateLinkedValues: 'event',
  autoSave: 'event',
  autoSaveAll: 'toSave',
  migrate: 'formId, oldFieldName, newFieldName',
  migrateOptions: 'formId, fieldName, migrations',
  resave: 'formId, dateSelection',

  // Deleting entries
  deleteAll: 'eventIds',
  deleteByFormDataId: 'id',

  // Offline download
  saveOfflineEvent: 'lastSynchronisation',
  downLoadNewEvents: 'lastSynchronisation',
  downLoadNewEventsMobile: 'lastSynchronisation',
  downLoadXNewEvents: 'chunkSize, lastSynchronisation',
  downLoadXNewEventsMobile: 'chunkSize, lastSynchronisation',

  // Relationships and related entities
  getEventsForRelatedEntity: 'relatedEntityFormId',
  getEventsForRelatedEntityBetween: 'relatedEntityFormId, start, end',
  getPublishedEventsForRelatedEntityBetween: 'relatedEntityFormId, start, end',
  findEventDetailsForRelatedEntity: 'relatedEntityFormId, relatedEntityId',
  findEventDetailsForRelatedEntityType: 'relatedEntityFormId',
  findEventDetailsForRelatedEntityTypes: 'relatedEntityFormIds',
  findEventDetailsForRelatedEntityTypesBetween: 'relatedEntityFormIds, start, end',
  findEventsThatCanBeLinkedAsRelatedEvents: 'userId, formId, targetEventId, start, end, filters',
  getAllReferencedRelatedEntitys: '',
  getAllReferencedRelatedEntitysForAppointment: '',
  getAllReferencedRelatedEntitysForScheduledEvent: '',
  getAppointmentFormsWithAtLeastOneRelatedEntityTheUserCanAccess: '',
  getRelatedEntityTypesForForm: 'formId',
  getScheduledEventFormsWithAtLeastOneRelatedEntityTheUserCanAccess: '',
  findRelatedEntityIdsForEvents: 'relatedEntityFormId, eventIds',
  findRelatedEntitysForEvents: 'relatedEntityFormId, eventIds',
  findRelatedEntitysForEventsWithFormIds: 'relatedEntityFormIds, eventIds',
  getEventsForRelatedEntitiesBetween: 'relatedEntityFormIds, start, end',
  getRelatedEvents: 'formDataId',
  addRelationShip: 'consequenceFormDataId, antecendentFormDataId',
  addRelationShips: 'consequenceFormDataIds, antecendentFormDataId',
  removeRelationShips: 'consequenceFormDataIds, antecedentFormDataId',
  saveRelationships: 'consequenceFormDataId, antecendentFormDataIds',

  // Conflicts
  findConflictsForAthlete: 'userId, enteredEvent, eventStartTime, eventFinishTime',
  findConflictsForAthleteDateSafe: 'userId, enteredEvent, eventStartTime, eventFinishTime',
  findConflictsForRelatedEntity: 'relatedEntityFormId, relatedEntityId, enteredEvent, eventStartTime, eventFinishTime',
  findConflictsForRelatedEntityDateSafe:
    'relatedEntityFormId, relatedEntityId, enteredEvent, eventStartTime, eventFinishTime',
  findConflictsForAthletes: 'userIds, enteredEvent, eventStartTime, eventFinishTime',
  findConflictsForAthletesDateSafe: 'userIds, enteredEvent, eventStartTime, eventFinishTime',

  // Scheduled entries and appointments
  getAppointmentsForFormBetween: 'start, end, formId',
  getScheduledEventsForFormBetween: 'start, end, formId',
  publishScheduledEvents: 'eventIds',
  emailIcal: 'to, subject, text',

  // Reports, charts and performance standards
  runReportWithReportSettings: 'reportSettings',
  runReportWithReportSettingsId: 'reportSettingsId',
  runReportAsUserForTime: 'currentUser, report, time',
  calculatePerformanceStandard: 'userIds, reportSettingsId, percentiles, percentileLabels, maxLabel',
  calculatePersonalBestPerformanceStandard: 'userId, reportSettingsId',
  runReportAndAttachments: 'reportSettingsId',
  findFrontPageReport: '',
  runChart: 'currentUser, performanceStandardId, report, time',
  runChartWithProperties: 'currentUser, performanceStandardId, report, time, properties',
  findPersonalBestsAndRankings: 'userId, groupId, subgroups, request',
  getAvailableReports: '',
  getAvailableReportsWithFormId: 'formId',
  getAvailableStatisticalAnalysisReports: '',
  getAvailableSummaryStatisticsReports: '',
  getFormData: 'reportSettings',
  runReportWithEvents: 'currentUser, report, time',

  // Report templates
  generateStatisticalAnalysisTemplate: 'report',
  generateTemplate: 'report',
  runReportTemplate: 'report',
  runStatisticalAnalysisReportTemplate: 'report',
  runSummaryStatisticsReportTemplate: 'report, users, dates',
  deleteReportTemplate: 'id',
  deleteStatisticalAnalysisReportTemplate: 'id',
  deleteSummaryStatisticsReportTemplate: 'id',
  saveReportTemplate: 'report',
  saveStatisticalAnalysisReportTemplate: 'report',
  saveSummaryStatisticsReport: 'report',

  // Entry templates
  saveTemplate: 'templateName, data',
  getTemplate: 'templateId',
  getTemplatesList: 'formId',
  getUserAgnosticTemplatesList: 'formId',
  deleteTemplate: 'templateId',

  // Training blocks and plans
  deleteTrainingBlock: 'trainingBlockId',
  stopTrainingBlock: 'trainingBlockId',
  getYearlyPlanSummaries:
    'userIds, startDate, finishDate, candidateVolumes, candidateIntensities, candidateVolumeAggregationFunction, candidateIntensityAggregationFunctions, candidateAdditionalRows, candidateAdditionalAggregates, candidateAdditionalTextRows',
  saveTrainingBlock: 'block, templates',
  findAllDataForPlan: 'userIds, formIds, start, finish',
  getEventsToEnterToStartTrainingBlocks: 'users, trainingBlocks, startTimes',
  loadTrainingBlockEvents: 'trainingBlockId',
  duplicateTrainingBlock: 'trainingBlockId, trainingBlockName',
  startTrainingBlock: 'trainingBlockId, userIds, startTime, duration',

  // Attachments and files
  getAttachment: 'attachmentId',
  saveAttachment: 'attachment',
  saveAttachmentAndUpdateOtherGroupAttachments: 'attachment',
  getZipFileByFileIDs: 'selectedfileIDs, formID, selectedfileInfo',
  getAllAttachments: 'formIds, userId',
  getAttachmentsFromDataId: 'dataId',
  getAttachmentsFromFormIdAndDataIds: 'formId, dataIds',
  getAttachmentsFromAttachmentIds: 'attachmentIds',
  saveAttachments: 'attachments',
  getFilesInfoByEventIDs: 'formId, eventIDs',
  getFilesInfoByReportSettings: 'settings',
  deleteAttachment: 'attachmentId',
  deleteAttachmentFile: 'fileId',
  deleteAttachments: 'attachmentIds',

  // Imports
  importModel:
    'dataImportModel, form, model, userMapping, dryRun, allOrNothing, checkForDuplicates, checkAlerts, importType, compareValuesToDetermineMatch',

  // Printing
  printRange: 'userId, start, finish, formId, name',
})
