/** The server's numeric enumerations: members count from 0 and are found by name and by number. */

type Position<Names extends readonly string[]> = Extract<keyof Names, `${number}`>

/**
 * Joins three views of the list. For `Sex` they are `FEMALE: 1`, `1: 'FEMALE'`, and any of the
 * names for a number known only at run time. In that last case the type promises a name, though a
 * number out of range gives undefined.
 */
type Numbered<Names extends readonly string[]> = {
  readonly [Key in Position<Names> as Names[Key]]: Key extends `${infer Value extends number}` ? Value : never
} & { readonly [Key in Position<Names>]: Names[Key] } & { readonly [value: number]: Names[number] }

/** `key in X` holds for the names and the numbers of its members and for nothing else. */
export function numbered<const Names extends readonly string[]>(...names: Names): Numbered<Names> {
  // Without a prototype, inherited names such as "toString" are not found by `in`.
  const table = Object.create(null)
  for (const [value, name] of names.entries()) {
    // Both directions share one table, so names must be distinct and must not look like numbers: a
    // name given twice would keep its last number. `Object.values(Sex)` holds the names first and
    // then 0, 1 and 2, because number keys are listed before others.
    table[name] = value
    table[value] = name
  }
  // The table is untyped up to here, so the compiler doesn't check that the loop fills it as
  // `Numbered` says.
  return table
}

/**
 * Leaves out the number keys, whose values are names, and so gives the union of the numbers: 0, 1
 * or 2 for `Sex`.
 */
type ValueOf<Table> = Table[Exclude<keyof Table, number | `${number}`>]

/**
 * The position is the value, here and in all lists below: a member put in the middle would shift
 * those after it, so new ones belong at the end.
 */
export const CRUDType = numbered('C', 'R', 'U', 'D', 'A')

/**
 * The combined members equal the sums of their parts: EMAIL 1 and SMS 2 give 3, EMAIL 1 and
 * SNS_APP_NOTIFICATION 4 give 5.
 */
export const CommunicationPreferences = numbered(
  'INTERNAL_ONLY',
  'EMAIL',
  'SMS',
  'EMAIL_AND_SMS',
  'SNS_APP_NOTIFICATION',
  'EMAIL_AND_SNSAPP',
)

/**
 * The order is not symmetrical: LT is 2 and LTE 3, but GTE is 4 and GT 5.
 */
export const Comparator = numbered(
  'IS',
  'IN',
  'LT',
  'LTE',
  'GTE',
  'GT',
  'STARTS_WITH',
  'CONTAINS',
  'ENDS_WITH',
  'I_STARTS_WITH',
  'I_CONTAINS',
  'I_ENDS_WITH',
)
/**
 * Shares its name with the table: as a type it is one of the numbers 0 to 11, as a value the table
 * itself.
 */
export type Comparator = ValueOf<typeof Comparator>

export const CustomerState = numbered('PROSPECT', 'DEMONSTRATION', 'TRIAL', 'LOST', 'ACTIVE', 'INACTIVE')

export const DataEntryMode = numbered(
  'FORM',
  'SPREADSHEET',
  'MOBILE',
  'MANUAL_IMPORT',
  'AUTOMATED_IMPORT',
  'TRAINING_BLOCK',
  'LINKED',
)
export type DataEntryMode = ValueOf<typeof DataEntryMode>

export const DeviceType = numbered('Android', 'iOS')
export type DeviceType = ValueOf<typeof DeviceType>

export const Environment = numbered('GWT_DEVELOPMENT', 'DEVELOPMENT', 'TESTING', 'STAGING', 'PRODUCTION')

export const EventConflictType = numbered('WEB', 'OFFLINE', 'API')

export const EventType = numbered('STANDARD', 'APPOINTMENT', 'SCHEDULED')

export const ExcelReportType = numbered(
  'ONE_REPORT',
  'ONE_REPORT_PER_USER',
  'ONE_REPORT_PER_RECORD',
  'ONE_RECORD_PER_TAB',
)

/**
 * The two deprecated members keep the places 3 and 4. Without them RESOURCE would no longer be 5.
 */
export const FormType = numbered(
  'EVENT',
  'PROFILE',
  'DATABASE',
  'TEAM_EVENT_DEPRECATED_DONOTUSE',
  'TEAM_PROFILE_DEPRECATED_DONOTUSE',
  'RESOURCE',
)
export type FormType = ValueOf<typeof FormType>

export const HierarchyOfTrust = numbered('EMAIL', 'SMS', 'APP')
export type HierarchyOfTrust = ValueOf<typeof HierarchyOfTrust>

export const ImportType = numbered('IMPORT', 'EDIT')

export const JoinOp = numbered('AND', 'OR')
export type JoinOp = ValueOf<typeof JoinOp>

export const Level = numbered('NORMAL', 'WARNING', 'SEVERE')

export const MessageType = numbered('MESSAGE', 'ALERT', 'REMINDER', 'AUTHENTICATION', 'MAGIC_LINK')

export const NotificationCriteria = numbered(
  'ALL_UPDATES',
  'CHANGES_ONLY',
  'FIRST_SAVE_ONLY',
  'CHANGED_FROM',
  'CHANGES_AFTER_FIRST_SAVE',
)

/**
 * Its numbers can't be exchanged with those of `Comparator`: 4 is GREATER_THAN here and GTE there.
 */
export const Operator = numbered(
  'EQUAL_TO',
  'NOT_EQUAL_TO',
  'LESS_THAN',
  'LESS_THAN_OR_EQUAL_TO',
  'GREATER_THAN',
  'GREATER_THAN_OR_EQUAL_TO',
  'TEXT_CONTAINS',
  'EXISTS',
  'NOT_EXISTS',
  'IS_NUMBER',
  'IS_BOOLEAN',
  'IS_TEXT',
  'IS_OBJECT',
  'IS_ARRAY',
  'IS_NULL',
  'ARRAY_EQUALS',
  'OBJECT_EQUALS',
)

export const Period = numbered('DAYS', 'WEEKS', 'MONTHS', 'YEARS')

export const PricingModel = numbered('FREE', 'PREMIUM')

export const PropertySchemaSelectorType = numbered('TEXT', 'NUMBER', 'DROPDOWN', 'MULTI_SELECT', 'WHOLE_NUMBER')

export const PropertySchemaType = numbered('FORM', 'SECTION', 'FORM_ITEM')

export const ReportSettingsPageType = numbered(
  'REPORTS_PAGE',
  'PRINT_PAGE',
  'ATHLETE_HISTORY',
  'DATA_ANALYSIS',
  'FRONT_PAGE',
  'INDIVIDUAL_PERFORMANCE_PROFILE',
  'GROUP_PERFORMANCE_PROFILE',
  'CUSTOM_INDIVIDUAL_PERFORMANCE_PROFILE',
  'DATA_MINING',
)
export type ReportSettingsPageType = ValueOf<typeof ReportSettingsPageType>

export const SaveButtonType = numbered(
  'Close',
  'Continue',
  'EnterAnother',
  'Lock',
  'Redirect',
  'Print',
  'Activate',
  'Draft',
)

/**
 * DRAFT is 1 here, while `Draft` of `SaveButtonType` is 7.
 */
export const SaveType = numbered(
  'REGULAR',
  'DRAFT',
  'PUBLISH',
  'ACTIVATE',
  'AUTO_SAVE',
  'SCHEDULE_IN_24_HOURS',
  'QUICK_EDIT',
  'DAILY_PLAN',
  'REVERT_TO_VERSION',
)

export const SeriesType = numbered('LINE', 'BAR', 'DOT', 'AREA', 'SPLINE')

/**
 * The first member is 0, which is falsy: a check for a missing value must not treat MALE as none.
 */
export const Sex = numbered('MALE', 'FEMALE', 'UNSPECIFIED')
export type Sex = ValueOf<typeof Sex>

export const SiteSharingType = numbered('USERS', 'FORMS', 'DATA', 'CATEGORIES', 'VIDEO_REPOSITORIES')

/**
 * NONE is 2 here, but 0 in `Subgroups` and `YearlyPlanColoringType`.
 */
export const SortDirection = numbered('ASCENDING', 'DESCENDING', 'NONE')
export type SortDirection = ValueOf<typeof SortDirection>

export const Subgroups = numbered('NONE', 'ALL', 'IMMEDIATE')
export type Subgroups = ValueOf<typeof Subgroups>

export const SummaryPeriod = numbered('WEEKLY', 'MONTHLY', 'YEARLY', 'OVERALL')

export const YearlyPlanColoringType = numbered('NONE', 'AUTO', 'SELECTION', 'GRADIENT', 'PERFORMANCE_STANDARD')

/**
 * NUMBER is 2 here and 1 in `PropertySchemaSelectorType`, so a number means nothing without its
 * table.
 */
export const YearlyPlanRowType = numbered(
  'TEXT',
  'OPTION',
  'NUMBER',
  'BULLET',
  'STAR',
  'PLANE',
  'FLAG',
  'NUMERIC_SUMMARY',
  'NUMERIC_DIFFERENCE',
  'TEXT_SUMMARY',
)
