import { makeAutoObservable, observableRef } from 'mobx'

import { type FormSummary as ServerSummary, logFailure, withTexts } from '@/api'
import {
  convertFormCategoryToKey,
  convertFormToKey,
  type FormCategoryGroup,
  type FormSummary,
  sortStrings,
  withKeysOfTheirOwn,
} from '@/forms/engine'
import { i18n } from '@/i18n'

import { createTranslatorFunction } from '../createTranslatorFunction'

/** The forms that the sync with Apple Health fills. Nobody enters them by hand. */
export const HEALTHKIT_FORMS = [
  'HealthKit Activity',
  'HealthKit Measurements Summary',
  'HealthKit Menstruation Summary',
  'HealthKit Mindfulness Summary',
  'HealthKit Nutrition Summary',
  'HealthKit Sexual Activity Summary',
  'HealthKit Sleep Activity',
]

/** The signed-in user's forms of one kind, as the server lists them. */
export class FormCatalogue {
  /** The forms for entry by category; null until they are fetched. */
  groups: readonly FormCategoryGroup[] | null = null
  /** By name. */
  all: readonly FormSummary[] = []
  /** Those that the user may fill in by hand. */
  visible: readonly FormSummary[] = []
  isRefreshing = false
  /** Why the last request failed. What was there before it stays. */
  failure: unknown = null
  private run: object | null = null

  constructor() {
    makeAutoObservable<this, 'run'>(this, {
      groups: observableRef,
      all: observableRef,
      visible: observableRef,
      failure: observableRef,
      run: false,
    })
  }

  /** One request at a time. */
  async refresh(fetchSummaries: () => Promise<readonly ServerSummary[] | null | undefined>) {
    if (this.run) return
    const run = {}
    this.start(run)
    // Whoever signs in after the user who asked gets forms of their own.
    const isWanted = () => this.run === run
    try {
      const summaries = (await fetchSummaries()) ?? []
      if (isWanted()) this.take(summaries)
    } catch (error) {
      logFailure('[FORMS]', error)
      if (isWanted()) this.fail(error)
    }
  }

  clear() {
    this.run = null
    this.isRefreshing = false
    this.failure = null
    this.groups = null
    this.all = []
    this.visible = []
  }

  private start(run: object) {
    this.run = run
    this.isRefreshing = true
    this.failure = null
  }

  private fail(failure: unknown) {
    this.run = null
    this.isRefreshing = false
    this.failure = failure
    this.groups ??= []
  }

  private take(summaries: readonly ServerSummary[]) {
    // A text in place of the list ends here, before anything is changed.
    const named = summaries
      .filter((summary) => summary?.id)
      .map((summary) => withTexts(summary, ['name', 'namePlural', 'mainCategory', 'categoryIcon']))
      .filter(({ name }) => name)
    const translatable = withKeysOfTheirOwn(named.map(({ name }) => name))
    this.all = named
      .map((summary) => translated(summary, translatable.has(summary.name)))
      .toSorted((first, second) => sortStrings(first.name, second.name))
    this.run = null
    this.isRefreshing = false
    this.visible = this.all.filter(({ name, isReadOnly }) => !isReadOnly && !HEALTHKIT_FORMS.includes(name))
    this.groups = groupByCategory(this.visible)
  }
}

function translated(summary: ServerSummary, isTranslatable: boolean): FormSummary {
  const { name, namePlural, mainCategory } = summary
  const textOf = (key: string) => createTranslatorFunction(i18n)({ key: isTranslatable ? key : '', default: '' })
  const ownName = textOf(convertFormToKey(name))
  return {
    ...summary,
    displayName: ownName || name,
    favoriteName: ownName || namePlural || name,
    translatedCategory: textOf(convertFormCategoryToKey(name)) || (mainCategory ?? ''),
  }
}

/** A category goes by the name that its first form gives it. */
function groupByCategory(forms: readonly FormSummary[]): FormCategoryGroup[] {
  const groups = new Map<string, FormSummary[]>()
  for (const form of forms) {
    const category = form.mainCategory ?? ''
    groups.set(category, [...(groups.get(category) ?? []), form])
  }
  return [...groups.values()]
    .map((members) => ({ name: members[0]?.translatedCategory || undefined, forms: members }))
    .toSorted((first, second) => sortStrings(first.name, second.name))
}
