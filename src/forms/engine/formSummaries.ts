import { type FormSummary as ServerSummary, withTexts } from '@/api'
import { i18n } from '@/i18n'

import { sortStrings } from './sortStrings'
import { convertFormCategoryToKey, convertFormToKey, withKeysOfTheirOwn } from './translationKeys'

/** A form of the lists, with its texts in the user's language. */
export interface FormSummary extends ServerSummary {
  displayName: string
  /** For a list of favourites: there may be several entries behind it. */
  favoriteName: string
  translatedCategory: string
}

export interface FormCategoryGroup {
  /** Forms without a category share a group without a name. */
  name: string | undefined
  forms: readonly FormSummary[]
}

/** The forms that the sync with Apple Health fills. Nobody enters them by hand. */
export const HEALTHKIT_FORMS = [
  'HealthKit Activity',
  'HealthKit Measurements Summary',
  'HealthKit Menstruation Summary',
  'HealthKit Mindfulness Summary',
  'HealthKit Nutrition Summary',
  'HealthKit Sexual Activity Summary',
  'HealthKit Sleep Activity',
] as const
export type HealthKitForm = (typeof HEALTHKIT_FORMS)[number]

/**
 * The profile forms in which the server keeps the tokens of people's connections with vendors' apps. Whoever reads a token
 * reads that person's data at the vendor, so no list offers them.
 */
export const TOKEN_FORMS = ['Oura V2 Refresh Token', 'Garmin Athlete Token Info', 'Polar Access Token'] as const
export type TokenForm = (typeof TOKEN_FORMS)[number]

export const isTokenForm = ({ name }: ServerSummary) => TOKEN_FORMS.some((form) => form === name)

/** Whether the user may fill it in by hand. */
export const isForEntry = ({ name, isReadOnly }: ServerSummary) =>
  !isReadOnly && !HEALTHKIT_FORMS.some((form) => form === name)

/** The forms by name, as lists show them. What has no name can't be shown. */
export function listForms(summaries: readonly ServerSummary[]): readonly FormSummary[] {
  const named = summaries
    .filter((summary) => summary?.id)
    .map((summary) => withTexts(summary, ['name', 'namePlural', 'mainCategory', 'categoryIcon']))
    .filter(({ name }) => name)
  const translatable = withKeysOfTheirOwn(named.map(({ name }) => name))
  return named
    .map((summary) => translated(summary, translatable.has(summary.name)))
    .toSorted((first, second) => sortStrings(first.name, second.name))
}

function translated(summary: ServerSummary, isTranslatable: boolean): FormSummary {
  const { name, namePlural, mainCategory } = summary
  const textOf = (key: string) => (isTranslatable && i18n.exists(key) ? i18n.t(key) : '')
  const ownName = textOf(convertFormToKey(name))
  return {
    ...summary,
    displayName: ownName || name,
    favoriteName: ownName || namePlural || name,
    translatedCategory: textOf(convertFormCategoryToKey(name)) || (mainCategory ?? ''),
  }
}

/** A category goes by the name that its first form gives it. */
export function groupByCategory(forms: readonly FormSummary[]): FormCategoryGroup[] {
  const groups = new Map<string, FormSummary[]>()
  for (const form of forms) {
    const category = form.mainCategory ?? ''
    groups.set(category, [...(groups.get(category) ?? []), form])
  }
  return [...groups.values()]
    .map((members) => ({ name: members[0]?.translatedCategory || undefined, forms: members }))
    .toSorted((first, second) => sortStrings(first.name, second.name))
}
