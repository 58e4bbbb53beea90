import type { DateSelection, PerformanceStandard, ReportData } from '@/api'

import { escapedName } from './escapedName'
import type { ApplicableWhen } from './FormDefinition'
import { CALCULATION_FIELD_TYPES, type FormFieldType, isFilledByItself } from './FormItemTypes'
import { entryHasRestrictedPolicy, fieldCanBeEntered } from './restrictions'
import type { Settings } from './settings'
import type { FieldProperties, SimpleField } from './readField'
import {
  convertFieldToInstructionsKey,
  convertFieldToKey,
  convertOptionToKey,
  type TranslationKeyWithDefault,
  withKeysOfTheirOwn,
} from './translationKeys'

/** An entry's own form, as far as an embedded field shows it. */
export interface EmbeddedFormSchema {
  formName?: string | null
  properties?: Settings | null
  formFields?: readonly Pick<SimpleField, 'name' | 'formItemType' | 'options' | 'properties' | 'isTable'>[]
  /** Its form can't be had. Whether the user may fill it in stands in the list of forms. */
  formIsReadOnly: boolean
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
  /** The names of its fields and sections that have a translation key of their own. */
  readonly translatableNames: { readonly fields: ReadonlySet<string>; readonly sections: ReadonlySet<string | null> }
  readonly owner: FieldOwner
}

/** A field of a form, from the definition to the input. Nothing in it changes while somebody fills the form in. */
export class Field implements SimpleField {
  readonly name!: string
  /** May hold HTML. */
  readonly instructions!: string | null
  /** Embedded fields have none. */
  readonly formItemType!: FormFieldType | undefined
  readonly options!: string[] | null
  readonly defaultValue!: string | undefined
  readonly required!: boolean
  /** A new entry starts with the value of the previous one. */
  readonly defaultsToLastKnownValue!: boolean
  /** A column of a table: it has one value for each row. */
  readonly isTable!: boolean
  readonly applicableWhen!: ApplicableWhen | null
  readonly properties!: FieldProperties
  /** One for each option. */
  readonly scores!: string[] | null

  readonly isEmbedded!: boolean
  readonly isEmbeddedEvent!: boolean
  readonly isEmbeddedReport!: boolean
  readonly isEmbeddedDashboard!: boolean
  /** Embedded fields: the linked form and those of its fields that are shown, for the records that meet the rule. */
  readonly formId!: number | null
  readonly fieldNames!: string[] | null
  readonly appliesTo!: ApplicableWhen | null
  readonly dateSelection!: DateSelection | null
  readonly dashboardBuilderId!: number | null
  /** Months before today where the list of entries to link starts and ends; -1 for none. */
  readonly startMonthShift!: number | null
  readonly endMonthShift!: number | null

  /** Of an embedded field, once its form has been loaded. */
  embeddedFormSchema: EmbeddedFormSchema | null = null
  /** Some of the entries that it links can't be had here, so nothing can be worked out from them. */
  lacksLinkedEntries = false
  /** Of an embedded field, once its report has been run. */
  embeddedReportData: Partial<ReportData> | null = null
  /** Where an open form holds the field's value. */
  readonly safeName: string
  /** The policy of the field's section. */
  readonly restrictionIdSectionProp: string | null | undefined
  private readonly form: FormContext
  private keys: { name: TranslationKeyWithDefault; instructions?: TranslationKeyWithDefault } | undefined
  private translatableOptions: ReadonlySet<string> | undefined
  private optionGroups: Readonly<Record<string, readonly string[]>> | undefined

  constructor(field: SimpleField, form: FormContext, sectionPolicy: string | null | undefined) {
    Object.assign(this, field)
    this.safeName = escapedName(field.name)
    this.form = form
    this.restrictionIdSectionProp = sectionPolicy
  }

  get formName() {
    return this.form.name
  }

  /** Nobody enters it: this app works it out from the others. */
  get isCalculated() {
    const { formItemType, properties } = this
    if (formItemType === 'Related Event Summary') return true
    return CALCULATION_FIELD_TYPES.includes(formItemType) && properties['deferred-calculation'] !== 'No'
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
    return (this.keys ??= this.makeKeys())
  }

  convertOptionToTranslationKey(option: string): TranslationKeyWithDefault {
    this.translatableOptions ??= withKeysOfTheirOwn(this.options ?? [])
    const hasKey = this.translatableOptions.has(option)
    return { key: hasKey ? convertOptionToKey(this.formName, this.name, option) : '', default: option }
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

  /** Neither the form nor a policy keeps the user from it. Inputs, grids and their menus go by this alone. */
  get isOpenToUser() {
    return this.canBeEntered && !this.entryIsRestricted
  }

  /** The user fills it in, in an entry that isn't locked. */
  get isEnterable() {
    return this.isOpenToUser && !isFilledByItself(this.formItemType)
  }

  setEmbeddedFormSchema(schema: EmbeddedFormSchema) {
    this.embeddedFormSchema = schema
  }

  setLacksLinkedEntries(isLacking: boolean) {
    this.lacksLinkedEntries = isLacking
  }

  setEmbeddedReportData(data: Partial<ReportData>) {
    this.embeddedReportData = data
  }

  private makeKeys() {
    const { formName, name, instructions } = this
    const hasKey = this.form.translatableNames.fields.has(name)
    return {
      name: { key: hasKey ? convertFieldToKey(formName, name) : '', default: name },
      ...(instructions && {
        instructions: { key: hasKey ? convertFieldToInstructionsKey(formName, name) : '', default: instructions },
      }),
    }
  }
}

const isHeader = (option: string) => option.endsWith(':')

/** Options in groups: one that ends in ":" names the group of those after it. The first group of a name counts. */
export function conditionalOptionsParser(options: readonly string[] | null | undefined) {
  const groups = new Map<string, string[]>()
  let open: string[] | undefined
  for (const option of options ?? []) {
    if (isHeader(option)) {
      open = []
      const name = option.slice(0, -1)
      if (!groups.has(name)) groups.set(name, open)
    } else {
      open?.push(option)
    }
  }
  return Object.fromEntries(groups)
}
