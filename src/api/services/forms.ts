/*
 * Describes the services for forms, for the databases and profiles built on them, and for
 * categories, comments and imports. Each table goes to `service` together with the service's name,
 * and callers pass arguments in the order that a row lists. Services that keep plain records
 * spread `recordsOf`, which gets the record's name and, where adding an "s" wouldn't make the
 * plural, the plural too. Rows written after such a spread replace rows of the same name from it,
 * so the spread has to stay first.
 */
import { recordsOf, service } from './service'

/**
 * The plural is passed because "category" plus "s" would be wrong. `delete` and `deleteMany` stand
 * after the spread, so these parameter names hold whatever `recordsOf` gives for the same keys.
 */
export const ICategoryService = service('ICategoryService', {
  ...recordsOf('category', 'categories'),
  delete: 'category',
  deleteMany: 'categories',
  getSummary: 'filter',
  getSiteNamesFor: 'applicationId, ids',
  linkToApps: 'id, childSites',
  unlinkFromApps: 'id, childSites',
})

/**
 * `getNumberOfComments` takes just the id of the commentable, while the other operations take the
 * commentable itself. Where a comment is passed as well, it comes second.
 */
export const ICommentService = service('ICommentService', {
  isSubscribed: 'commentable',
  getNumberOfComments: 'commentableId',
  deleteComment: 'commentable, comment',
  getComments: 'commentable',
  saveComment: 'commentable, comment',
  subscribe: 'commentable, subscribe',
})

/**
 * Not interchangeable with `IUserDefinedDatabaseService`, though two operations share their names:
 * here `findById` wants the database form's id before the record's, and `getSuggestions` has
 * `groupFilters` between the request and the form's id. Passing the two arguments of the other
 * service would put the form's id in the place of the filters.
 */
export const ICustomDatabaseService = service('ICustomDatabaseService', {
  findById: 'databaseFormId, id',
  getSuggestions: 'request, groupFilters, databaseFormId',
})

export const IEventDataConflictService = service('IEventDataConflictService', {
  ...recordsOf('eventDataConflict'),
  getSummary: 'filter',
})

/**
 * `save` and `checkSave` take the same arguments in the same order, so one set of values serves
 * both. `changeOwner` takes a single id and `bulkChangeOwner` a list, each followed by the new
 * owner.
 */
export const IEventFormService = service('IEventFormService', {
  getOwnershipDetails: 'filter',
  encryptFormToXML: 'form',
  convertFileToForm: 'id',
  decryptFormFromXMLFile: 'ifile',
  loadFromTemplate: 'templateName, formName',
  loadFromWebsite: 'url, formName',
  save: 'applicationId, form',
  checkSave: 'applicationId, form',
  getOwnershipTotal: 'filter',
  getAvailableTemplates: '',
  bulkChangeOwner: 'objectIds, newOwner',
  changeOwner: 'objectId, newOwner',
  delete: 'details',
})

/**
 * The `clearUploadStatus` that `CalledOperations` types belongs to `IFileUploadService`; the one
 * here is a separate operation of another service.
 */
export const IFileImportService = service('IFileImportService', {
  getImportStatus: '',
  clearUploadStatus: '',
})

export const IFormDataImportService = service('IFormDataImportService', {
  ...recordsOf('formDataImport'),
  getSummary: 'filter',
})

export const IFormDataImportUserMappingService = service('IFormDataImportUserMappingService', {
  ...recordsOf('formDataImportUserMapping'),
  getSummary: 'filter',
})

/**
 * Two rows have no parameter list of their own: the placeholders in the path name the parameters,
 * in the order in which callers pass them. `getById` with form type T and id 7 thus fills
 * `:formType` with T and `:formId` with 7. Renaming or moving a placeholder changes what the
 * caller's arguments mean.
 */
export const IFormService = service('IFormService', {
  summaries: 'limitToTypes, incLinkedOnly',
  getSummaryList: { method: 'GET', path: '/api/v2/form/summarylist/:formType' },
  getById: { method: 'GET', path: '/api/v2/form/:formType/:formId', answer: 'form' },
})

/**
 * Kept apart from `IFormStoreService`, whose table is made of `recordsOf` alone. `save` wants the
 * application's id before the form store, while `delete` takes the form store by itself.
 */
export const IFormStoreImportExportService = service('IFormStoreImportExportService', {
  decryptFormFromXMLFile: 'ifile',
  loadFromWebsite: 'url, formName',
  save: 'applicationId, formStore',
  encryptFormToXML: 'form',
  delete: 'formStore',
})

export const IFormStoreService = service('IFormStoreService', recordsOf('formStore'))

/**
 * Close to `IEventFormService` but not a copy of it: `checkSave` and `decryptFormFromXMLFile` are
 * listed only there, so code shared between the two kinds of form can't count on them.
 */
export const IProfileFormService = service('IProfileFormService', {
  getOwnershipDetails: 'filter',
  encryptFormToXML: 'form',
  convertFileToForm: 'id',
  loadFromTemplate: 'templateName, formName',
  loadFromWebsite: 'url, formName',
  save: 'applicationId, form',
  getOwnershipTotal: 'filter',
  getAvailableTemplates: '',
  bulkChangeOwner: 'objectIds, newOwner',
  changeOwner: 'objectId, newOwner',
  delete: 'details',
})

/**
 * `findAll` sends the user's id in the body of a POST, and its typed answer has an optional
 * `profiles`, so callers must cope with its absence. `delete` takes a table and an index, whereas
 * `deleteByFormDataId` needs one id. In `importModel`, `userId` stands before `dryRun`, which
 * makes `dryRun` the sixth argument; in `IUserDefinedDatabaseService` it is the fourth.
 */
export const IProfileService = service('IProfileService', {
  find: 'dataId',
  findAll: { method: 'POST', path: '/api/v2/profile/findAll', body: 'userId', answer: 'profiles' },
  print: 'profileId',
  printAll: 'profileIds',
  save: 'formId, formData',
  importModel: 'dataImportModel, form, model, userMapping, userId, dryRun, compareValuesToDetermineMatch',
  downloadAll: '',
  downloadAllMobile: '',
  delete: 'table, index',
  deleteByFormDataId: 'id',
  resave: 'formId',
})

/**
 * Both ownership queries take `isRelatedEntity` after the filter, which the same queries of the
 * event and profile forms don't have.
 */
export const IUserDefinedDatabaseFormService = service('IUserDefinedDatabaseFormService', {
  getOwnershipDetails: 'filter, isRelatedEntity',
  convertFileToForm: 'id',
  findFormById: 'id',
  loadFromTemplate: 'templateName, formName',
  loadFromWebsite: 'url, formName',
  save: 'applicationId, form',
  getAllFormsForApplication: 'appID',
  getOwnershipTotal: 'filter, isRelatedEntity',
  findAvailableForms: '',
  getAvailableTemplates: '',
  bulkChangeOwner: 'objectIds, newOwner',
  changeOwner: 'objectId, newOwner',
  delete: 'details',
})

/**
 * Paged reads take `offset` before `limit`: (5, 40, 20) asks for form 5, offset 40, limit 20.
 * `getSuggestions` carries its own limit and offset inside `request` instead, and the form's id
 * follows as a second argument.
 */
export const IUserDefinedDatabaseService = service('IUserDefinedDatabaseService', {
  findTableByDatabaseFormId: 'databaseFormId, offset, limit',
  downloadNewMobileUserDefinedDatabaseRecords: 'lastSynchronisation',
  downloadNewUserDefinedDatabaseRecords: 'lastSynchronisation',
  findById: 'id',
  getSuggestions: {
    method: 'POST',
    path: '/api/v2/userdefineddatabase/getSuggestions',
    body: 'request, formId',
    answer: 'suggestions',
  },
  export: 'databaseFormId',
  countByDatabaseFormId: 'databaseFormId',
  save: 'event',
  importModel: 'dataImportModel, form, model, dryRun',
  download: 'formId, offset, limit',
  downloadAll: '',
  findByDatabaseFormId: 'databaseFormId',
  findUserDefinedDatabaseByClienPageId: 'id',
  delete: 'id',
  resave: 'formId',
})

/**
 * The schema's id comes before the key to be tested, because the question is put for one schema.
 */
export const IUserDefinedPropertySchemaService = service('IUserDefinedPropertySchemaService', {
  ...recordsOf('userDefinedPropertySchema'),
  getSummary: 'filter',
  isKeyAvailableForSchema: 'schemaId, desiredKey',
})
