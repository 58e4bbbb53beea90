import { type EntryFilters, FormType, readList, readRecord, readText, type ReportSettings } from '@/api'

/** The names of what a report's `properties` say. All their values are texts. */
export const REPORT_PROPERTIES = {
  RANKING: 'ranking',
  PERCENTAGE_CHANGE: 'percentage-change',
  INCLUDE_DOB: 'include-dob',
  INCLUDE_AGE: 'include-age',
  INCLUDE_SEX: 'include-sex',
  INCLUDE_GROUPS: 'include-groups',
  INCLUDE_WHOLE_RECORD: 'include-whole-record',
  DATE_OF_FIRST_ENTRY: 'date-of-first-entry',
  DATE_LAST_UPDATED: 'date-last-updated',
  START_TIME: 'start-time',
  FINISH_TIME: 'finish-time',
  FIRST_VALUE_PERCENTAGE_CHANGE: 'first-value-percentage-change',
  INCLUDE_USERS_WITH_NO_ROWS: 'include-users-with-no-rows',
  INCLUDE_USER_COLUMN: 'includeusercolumn',
  INCLUDE_BY_COLUMN: 'includebycolumn',
  COMPARISON_METHOD: 'comparison-method',
  COMPARISON_METHOD_ID: 'comparison-method-id',
  RUN_FOR_PROFILES: 'run-for-profiles',
} as const

/** Rows in a page: of every run on the phone, and of a saved report, which other clients read too. */
export const DEFAULT_LIMIT_MOBILE = 250
export const DEFAULT_LIMIT_WEB = 50

/** The next page is asked for once somebody gets so near to the end of the rows. */
export const DEFAULT_LOADING_LIMIT = 100

/** What a save makes of the report. The pages that list reports are `ReportSettingsPageType`. */
export const SaveReportType = { UPDATE_EXISTING: 0, SAVED_SELECTED: 1, SAVED_ALL: 2, FRONT_PAGE: 3 } as const
export type SaveReportType = (typeof SaveReportType)[keyof typeof SaveReportType]

/** Performance standards that aren't one of the site's: no colours, or the standard that the group uses for the form. */
export const NO_STANDARD = -1
export const MOST_APPROPRIATE_STANDARD = -2

const SHARED_PROPERTIES = {
  'include-dob': 'false',
  'include-age': 'false',
  'include-sex': 'false',
  'date-last-updated': 'false',
  'start-time': 'false',
  'finish-time': 'false',
  'comparison-method-id': String(MOST_APPROPRIATE_STANDARD),
  'comparison-method': 'Nothing',
  'include-users-with-no-rows': 'false',
  includeusercolumn: 'true',
  limit: String(DEFAULT_LIMIT_MOBILE),
  page: '0',
  'return-report-total-for-paging': 'true',
  'first-value-percentage-change': 'false',
  'include-full-signature': 'true',
  'percentage-change': 'false',
  ranking: 'false',
}

const EVENT_PROPERTIES = {
  ...SHARED_PROPERTIES,
  'include-groups': 'false',
  'include-whole-record': 'false',
  'date-of-first-entry': 'false',
  'profile-form-ids': '',
  includebycolumn: 'true',
}

const PROFILE_PROPERTIES = { ...SHARED_PROPERTIES, includebycolumn: 'false', 'run-for-profiles': 'true' }

const NO_FILTERS: EntryFilters = {
  filters: [],
  formId: -1,
  formType: FormType.EVENT,
  groupIds: [],
  matchAll: true,
  maximumAge: -1,
  minimumAge: -1,
}

const defaultSettings = (type: FormType | undefined): ReportSettings => ({
  id: -1,
  reportName: '',
  saved: false,
  completedAllowed: true,
  plannedAllowed: false,
  filters: NO_FILTERS,
  profileFilters: {},
  sortBy: [{ ascending: false, columnName: 'Date' }],
  subsequentDateSelections: [],
  properties: type === FormType.EVENT ? EVENT_PROPERTIES : PROFILE_PROPERTIES,
})

const OVERLAID = [
  'applicationId',
  'userId',
  'selectedUserIds',
  'formIDToFieldName',
  'dateSelection',
  'reportName',
  'saved',
  'id',
  'sortBy',
] as const

type Overlaid = { [Name in (typeof OVERLAID)[number]]?: ReportSettings[Name] | undefined }

export interface SettingsChanges extends Overlaid {
  /** What kind of form a new report is about. */
  type?: FormType | undefined
  /** What the changes are laid over. Without them it is a new report. */
  currentReportSettings?: ReportSettings | undefined
  /** In place of those that there are for the report's own form. How they are combined stays. */
  filters?: readonly unknown[] | undefined
  /** Laid over the properties that there are. */
  customProperties?: Readonly<Record<string, string>> | undefined
}

/** New settings; those given stay as they are. An empty text, false and 0 change nothing, an empty list of people does. */
export function changeSettings({
  type,
  currentReportSettings,
  filters,
  customProperties,
  ...changes
}: SettingsChanges) {
  const base = currentReportSettings ?? defaultSettings(type)
  const given = Object.fromEntries(OVERLAID.flatMap((name) => (changes[name] ? [[name, changes[name]]] : [])))
  const settings: ReportSettings = {
    ...base,
    ...given,
    properties: { ...base.properties, ...customProperties },
  }
  if (filters) {
    settings.filters = { ...NO_FILTERS, ...base.filters, filters: [...filters, ...filtersIn(base).ofOthers] }
  }
  return settings
}

/** A report can show several forms. Here only the filters of the first, its own, can be seen and changed. */
export function filtersIn({ filters, formIDToFieldName }: Pick<ReportSettings, 'filters' | 'formIDToFieldName'>) {
  const [, ...others] = Object.keys(formIDToFieldName ?? {})
  const isOfOther = (filter: unknown) => others.includes(readText(readRecord<{ formId: unknown }>(filter).formId) ?? '')
  const all = readList(filters?.filters)
  return { own: all.filter((filter) => !isOfOther(filter)), ofOthers: all.filter(isOfOther) }
}

/** Whom a report names when these people of a group are chosen. Everybody is nobody's name: it is also about who joins later. */
export const namesOf = (ids: readonly number[], group: readonly unknown[]) =>
  ids.length < group.length ? [...ids] : []

/** The standard by which a report's cells are coloured. */
export function standardIdOf({ properties }: Pick<ReportSettings, 'properties'>) {
  if (properties[REPORT_PROPERTIES.COMPARISON_METHOD] !== 'Performance standard') return NO_STANDARD
  return Number(properties[REPORT_PROPERTIES.COMPARISON_METHOD_ID] || NO_STANDARD)
}

export const formTypeOf = ({ properties }: Pick<ReportSettings, 'properties'>) =>
  properties[REPORT_PROPERTIES.RUN_FOR_PROFILES] === 'true' ? FormType.PROFILE : FormType.EVENT

/** The form that a report is about: the first whose fields it shows. */
export function formIdOf({ formIDToFieldName }: Pick<ReportSettings, 'formIDToFieldName'>) {
  const [id] = Object.keys(formIDToFieldName ?? {})
  return id ? Number(id) : undefined
}
