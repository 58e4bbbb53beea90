/*
 * Provides enumerations whose values are texts, as plain objects that exist at run time. `namesOf`
 * derives them from the numeric enumerations, so a member added there appears here as well, and
 * `named` builds them from a written list. In both, a member's value is its own name; `ErrorCode`
 * is spelt out because its values differ from its names.
 */
import * as numeric from '../enumerations'

/** The enumerations as texts. Those that also exist as numbers have the same members in the same order. */

type Named<Name extends string> = { readonly [Member in Name]: Member }

/**
 * `const` keeps the arguments as literal types, so `named('AES', 'DES')` is typed as well as built
 * as `{ AES: 'AES', DES: 'DES' }`. Without it, a misspelt member could go unnoticed.
 */
function named<const Name extends string>(...names: readonly Name[]): Named<Name> {
  return Object.assign({}, ...names.map((name) => ({ [name]: name })))
}

/** The members of a numeric enumeration, in the order of their numbers. */
function namesOf<Table extends object>(table: Table): Named<Exclude<keyof Table, number | symbol | `${number}`>> {
  // A numeric enumeration also maps its numbers back to names. For `{ 0: 'A', A: 0 }` the key
  // `'0'` converts to a number and yields `false`, which `Object.assign` ignores; `'A'` gives NaN
  // and is kept, leaving `{ A: 'A' }`.
  return Object.assign({}, ...Object.keys(table).map((key) => Number.isNaN(Number(key)) && { [key]: key }))
}

/**
 * The union of a table's values, which gives a table a type to go with it.
 */
type ValueOf<Table> = Table[keyof Table]

export const CRUDType = namesOf(numeric.CRUDType)

export const CommunicationPreferences = namesOf(numeric.CommunicationPreferences)

export const DataEntryMode = namesOf(numeric.DataEntryMode)

/** What the first error of a refusal can say. Two members are misspelt in the server's interface. */
export const ErrorCode = {
  ENDPOINT_NOT_FOUND: 'endpointNotFound',
  FIELD_NOT_PARSABLE: 'fieldNotParsable',
  FIELD_VALUE_NOT_ACCEPTED: 'valueNotAccepted',
  FAILED_ACTION: 'failedAction',
  STORAGE_ERROR: 'storageError',
  FORBIDDEN_ACTION: 'forbiddenAction',
  INCOMPLTE_LOGIN: 'incompleteLogin',
  INCOMPLTE_SETUP: 'incompleteSetup',
  INVALID_KEY_ALGORITHM: 'invalidKeyAlgorithm',
  INVALID_FILE: 'invalidFile',
  INVALID_URL: 'invalidURL',
  ITEM_NOT_FOUND: 'itemNotFound',
  NOT_AVAILABLE_ON_ENTRY_MODULE: 'notAvailableOnEntryModule',
  NOT_LOGGED_IN: 'notLoggedIn',
  NOT_YET_IMPLEMENTED: 'notYetImplemented',
  NULL_OR_EMPTY_OBJECT: 'nullOrEmptyObject',
  REQUEST_PARAMETER_MISSING: 'requestParameterMissing',
  REQUIRED_FIELD_MISSING: 'requiredFieldMissing',
  REQUIRED_FIELDS_MISSING: 'requiredFieldsMissing',
  SESSION_HEADER_MISSING: 'sessionHeaderMissing',
  SESSION_HEADER_UNMATCHED: 'sessionHeaderUnmatched',
  UNAUTHORIZED_ACCESS: 'unauthorizedAccess',
  URL_PROTOCOL_NOT_SECURE: 'urlProtocolNotSecure',
  URL_CONNECTION_FAILED: 'urlConnectionFailed',
  VALUE_NOT_SUPPORTED: 'valueNotSupported',
  INTERNAL: 'internal',
  UNDEFINED: 'undefined',
} as const

export const EventStatus = named('COMPLETED', 'PLANNED', 'UNPUBLISHED', 'RESCHEDULED', 'CANCELLED')

export const EventTimeType = named('NORMAL', 'ALL_DAY')

/**
 * Not interchangeable with the numeric `FormType`: this one holds the names, and `getSummaryList`
 * takes it for its path.
 */
export const FormType = namesOf(numeric.FormType)
export type FormType = ValueOf<typeof FormType>

export const HierarchyOfTrust = namesOf(numeric.HierarchyOfTrust)

export const JobType = named(
  'ZeltoFlow',
  'PerformanceAlert',
  'UpdateFutureRecords',
  'TimeSeries',
  'Resave',
  'UpdateHistoricalCalculations',
  'Migrate',
  'MigrateOptions',
  'MigrateFieldKeys',
  'DatawarehouseSync',
  'DuplicatePerson',
  'ProfileResave',
  'UserDefinedDatabaseResave',
  'UpdateEmbeddedEvents',
)

export const KeyAlgorithm = named('AES', 'DES', 'HmacSHA512')

export const PatchType = named('STATE', 'API_VERSION')

export const Period = namesOf(numeric.Period)

export const SaveType = namesOf(numeric.SaveType)

export const SeriesType = namesOf(numeric.SeriesType)

export const Sex = namesOf(numeric.Sex)

/**
 * `getSummaryList` takes one of these as its `as` parameter. The type of the same name lets one
 * import serve for both value and type.
 */
export const UserType = named('ALL', 'GENERAL', 'ATHLETE', 'COACH', 'ADMIN', 'BUILDER')
export type UserType = ValueOf<typeof UserType>

export const WebhookState = named('INITIAL', 'ACTIVE', 'INACTIVE', 'PAUSED')
