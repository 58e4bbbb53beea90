/*
 * Turns a field definition of unknown shape into an object with a fixed set of keys, so that later
 * code needn't check types again. Each value passes through a reader or a strict comparison, rules
 * and date selections through helpers of their own. The settings are cut down to a fixed set of
 * names, which also gives their type. Nothing is kept between calls.
 */
import { type DateSelection, isRecord, readList, readNumber, readRecord, readText, readTexts } from '@/api'

import type { ApplicableWhen, SchemaField } from './FormDefinition'
import { isFormFieldType } from './FormItemTypes'
import { type NameIn, readSettings, type Settings } from './settings'

/** The settings of a field that the app reads or hands on. Others are left out. */
const SETTINGS = new Set([
  'matrix',
  'maximum-value',
  'minimum-value',
  'invalid-if',
  'invalid-if-message',
  'auto-lock-table-row',
  'auto-lock-table-row-delay-duration',
  'auto-lock-table-row-delay-field',
  'equation',
  'equation-aggregate',
  'choice-default',
  'default-value',
  'field-entry-restriction',
  'conditional-option',
  'date-format',
  'date-default',
  'date-restrict-future',
  'deferred-calculation',
  'numeric-format',
  'duration-format',
  'calendar-summary',
  'maxiumumn-number-items',
  'max-files-count',
  'max-files-size',
  'database-form-actual-id',
  'table-rows',
  'addRowText',
  'table-delete-rows',
  'time-display-units',
  'visibility',
  'bluetooth-device-bluetooth-input',
  'Restriction.Policies',
  'linkedvalue-fieldname',
  'date-from',
  'date-to',
  'time-from',
  'time-to',
  'personal-details-field',
  'show-empty-slider-options',
  'slider-fill-colour',
  'slider-options-display',
  'show-in-group-mode',
  'show-in-tables-default',
  'options',
  'show-about-column',
  'show-by-column',
  'show-date-column',
  'relatedevent-fieldname',
  'concatenate',
  'dynamic-finish-date',
  'dynamic-start-date',
  'report-sort-by',
  'report-sort-direction',
  'show-add-row-button',
] as const)

/**
 * The names come from the set itself, so a setting added there can be read with its type at once,
 * and one that isn't there is a type error.
 */
export type FieldProperties = Settings<NameIn<typeof SETTINGS>>

/** What `Field` holds of the definition; there stands what it means. */
export type SimpleField = ReturnType<typeof readField>

/** An embedded field shows other records: linked entries, a report or a dashboard. */
export type EmbeddedKind = 'isEmbeddedEvent' | 'isEmbeddedReport' | 'isEmbeddedDashboard'

/**
 * Whether a field is embedded is told by the caller alone, and it overrules the definition: with
 * `multipleRecords` true and 'isEmbeddedReport', `isTable` is false. Flags count only if they are
 * exactly true, so a text 'true' or a 1 gives false.
 */
export function readField(definition: unknown, embedded?: EmbeddedKind) {
  const field = readRecord<SchemaField>(definition)
  return {
    name: readText(field.name) ?? '',
    instructions: readText(field.instructions),
    formItemType: isFormFieldType(field.formItemType) ? field.formItemType : undefined,
    options: readTexts(field.options),
    defaultValue: readText(field.defaultValue) ?? undefined,
    required: field.required === true,
    defaultsToLastKnownValue: field.defaultsToLastKnownValue === true,
    isTable: field.multipleRecords === true && !embedded,
    applicableWhen: readRule(field.applicableWhen),
    properties: readSettings(field.properties, SETTINGS),
    scores: readTexts(field.scores),

    isEmbedded: embedded !== undefined,
    isEmbeddedEvent: embedded === 'isEmbeddedEvent',
    isEmbeddedReport: embedded === 'isEmbeddedReport',
    isEmbeddedDashboard: embedded === 'isEmbeddedDashboard',
    formId: readNumber(field.formId),
    fieldNames: readTexts(field.fieldNames),
    appliesTo: readRule(field.appliesTo),
    dateSelection: readDateSelection(field.dateSelection),
    dashboardBuilderId: readNumber(field.dashboardBuilderId),
    startMonthShift: readNumber(field.startMonthShift),
    endMonthShift: readNumber(field.endMonthShift),
  }
}

/** The server gets some of these rules back, so they keep what the app doesn't read. */
export function readRule(rule: unknown): ApplicableWhen | null {
  if (!isRecord(rule)) return null
  const { filters, matchAll } = readRecord<ApplicableWhen>(rule)
  // The checked keys have to come after the spread, or the raw ones would replace them. A rule
  // with `matchAll: 1` and an unknown key keeps that key, but gets `matchAll: false`. Filters that
  // are no records are dropped, as `askedBy` takes `fieldName` from each without a check.
  return { ...rule, filters: readList(filters).filter(isRecord), matchAll: matchAll === true }
}

function readDateSelection(selection: unknown): DateSelection | null {
  const { type, value } = readRecord<DateSelection>(selection)
  // Null means that there is no selection at all; one with a `value` of 5 stays, with an empty
  // record in its place.
  return isRecord(selection) ? { type: readText(type) ?? '', value: isRecord(value) ? value : {} } : null
}
