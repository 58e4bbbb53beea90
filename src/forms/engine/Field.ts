import type { PerformanceStandard, ReportData } from '@/api'

import type { SchemaProperties } from './FormDefinition'
import { escapedName } from './escapedName'
import { recordOf } from './recordOf'
import { entryHasRestrictedPolicy, fieldCanBeEntered } from './restrictions'
import type { SimpleField, SliderSettings } from './SimpleFormJSON'
import {
  convertFieldToInstructionsKey,
  convertFieldToKey,
  convertOptionToKey,
  type TranslationKeyWithDefault,
} from './translationKeys'

/** The settings of a field that the app reads or hands on. */
const PROPERTY_NAMES = [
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
] as const

export type FieldProperties = Readonly<Partial<Record<(typeof PROPERTY_NAMES)[number], string | null>>>

/** An entry's own form, as far as an embedded field shows it. */
export interface EmbeddedFormSchema {
  formName?: string | null
  properties?: SchemaProperties | null
  formFields?: readonly Pick<SimpleField, 'name' | 'formItemType' | 'options' | 'properties' | 'isTable'>[]
  formIsReadOnly: boolean | null
}

/** What the rules of a field ask of the form while it is open. */
export interface FieldOwner {
  /** Of the signed-in user. */
  readonly restrictionPolicyIds: readonly number[]
  getPerformanceStandardRules(formId: number | null): Pick<PerformanceStandard, 'rules'> | undefined
}

export interface FormContext {
  readonly name: string
  readonly userIsACoach: boolean
  readonly userIsAnAthlete: boolean
  readonly owner: FieldOwner
}

export class Field extends recordOf<ReturnType<typeof membersOf>>() {
  /** Of an embedded field, once its form has been loaded. */
  embeddedFormSchema: EmbeddedFormSchema | null = null
  /** Of an embedded field, once its report has been run. */
  embeddedReportData: Partial<ReportData> | null = null
  /** Where an open form holds the field's value. */
  readonly safeName: string
  /** The policy of the field's section. */
  readonly restrictionIdSectionProp: string | null | undefined
  private readonly form: FormContext
  private keys: { name: TranslationKeyWithDefault; instructions?: TranslationKeyWithDefault } | undefined
  private optionGroups: Readonly<Record<string, readonly string[]>> | undefined

  constructor(field: SimpleField, form: FormContext, sectionPolicy: string | null | undefined) {
    super(membersOf(field))
    this.safeName = escapedName(field.name)
    this.form = form
    this.restrictionIdSectionProp = sectionPolicy
  }

  get formName() {
    return this.form.name
  }

  /** Its options depend on the value of another field. */
  get isConditionalQuestion() {
    return Boolean(this.properties['conditional-option'])
  }

  get parsedConditionalOptions() {
    if (!this.isConditionalQuestion) return null
    return (this.optionGroups ??= conditionalOptionsParser(this.options))
  }

  get translationKeys() {
    const { formName, name, instructions } = this
    return (this.keys ??= {
      name: { key: convertFieldToKey(formName, name), default: name },
      ...(instructions && {
        instructions: { key: convertFieldToInstructionsKey(formName, name), default: instructions },
      }),
    })
  }

  convertOptionToTranslationKey(option: string): TranslationKeyWithDefault {
    return { key: convertOptionToKey(this.formName, this.name, option), default: option }
  }

  get canBeEntered() {
    const { userIsACoach, userIsAnAthlete } = this.form
    return fieldCanBeEntered(this.properties['field-entry-restriction'], userIsACoach, userIsAnAthlete)
  }

  get entryIsRestricted() {
    return entryHasRestrictedPolicy(
      this.properties['Restriction.Policies'],
      this.restrictionIdSectionProp,
      this.form.owner.restrictionPolicyIds,
    )
  }

  /** Of the linked form, for the values that an embedded field shows. */
  get performanceStandardRules(): PerformanceStandard['rules'] {
    return this.form.owner.getPerformanceStandardRules(this.formId)?.rules ?? {}
  }

  setEmbeddedFormSchema(schema: EmbeddedFormSchema) {
    this.embeddedFormSchema = schema
  }

  setEmbeddedReportData(data: Partial<ReportData>) {
    this.embeddedReportData = data
  }
}

function membersOf(field: SimpleField) {
  return {
    name: field.name,
    /** May hold HTML. */
    instructions: field.instructions ?? null,
    formItemType: field.formItemType,
    options: field.options ?? null,
    defaultValue: field.defaultValue,
    required: field.required ?? false,
    /** A new entry starts with the value of the previous one. */
    defaultsToLastKnownValue: field.defaultsToLastKnownValue ?? false,
    isVisible: field.isVisible ?? null,
    /** A column of a table: it has one value for each row. */
    isTable: field.isTable ?? false,
    applicableWhen: field.applicableWhen ?? null,
    additionalProperties: field.additionalProperties ? sliderProperties(field.additionalProperties) : null,
    properties: pickProperties<keyof FieldProperties>(field.properties, PROPERTY_NAMES),
    /** One for each option. */
    scores: field.scores ?? null,
    /** Embedded fields: the linked form and those of its fields that are shown. */
    formId: field.formId ?? null,
    fieldNames: field.fieldNames ?? null,
    appliesTo: field.appliesTo ?? null,
    dateSelection: field.dateSelection ?? null,
    dashboardBuilderId: field.dashboardBuilderId ?? null,
    startMonthShift: field.startMonthShift ?? null,
    endMonthShift: field.endMonthShift ?? null,
    /** It shows other records: linked entries, a report or a dashboard. */
    isEmbedded: Boolean(field.isEmbeddedEvent || field.isEmbeddedReport || field.isEmbeddedDashboard),
    isEmbeddedEvent: field.isEmbeddedEvent ?? false,
    isEmbeddedReport: field.isEmbeddedReport ?? false,
    isEmbeddedDashboard: field.isEmbeddedDashboard ?? false,
  }
}

function sliderProperties({ type, sliderOptionsDisplay, showEmptySliderOptions }: SliderSettings) {
  return {
    type,
    sliderOptionsDisplay: sliderOptionsDisplay || 'All',
    showEmptySliderOptions: showEmptySliderOptions || 'Show',
  }
}

export function pickProperties<Name extends string>(
  properties: SchemaProperties | null | undefined,
  names: readonly Name[],
): Readonly<Partial<Record<Name, string | null>>> {
  const picked: Partial<Record<Name, string | null>> = {}
  if (properties) {
    for (const name of names) {
      const value = properties[name]
      if (value !== undefined) picked[name] = value
    }
  }
  return picked
}

const isHeader = (option: string) => option.endsWith(':')

/** Options in groups: one that ends in ":" names the group of those after it. The first group of a name counts. */
export function conditionalOptionsParser(options: readonly string[] | null | undefined) {
  const groups: Record<string, string[]> = {}
  let open: string[] | undefined
  for (const option of options ?? []) {
    if (isHeader(option)) {
      open = []
      groups[option.slice(0, -1)] ??= open
    } else {
      open?.push(option)
    }
  }
  return groups
}
