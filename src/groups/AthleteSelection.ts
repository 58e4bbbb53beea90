import { autorun, reaction } from 'mobx'

import type { GroupAthlete, UserRecord } from '@/api'
import { matcherOf } from '@/i18n'
import type { useKioskMode } from '@/kiosk'
import { observeFields } from '@/state'
import type { ExpectedEntryRule, KeptAnswers } from '@/storage'

import type { GroupsStore } from './GroupsStore'

/** Somebody of the list: an athlete of the current group, or the signed-in athlete. */
export type ListedPerson = GroupAthlete | UserRecord

interface SelectionParts {
  readonly groups: Pick<
    GroupsStore,
    'athletesInCurrentGroup' | 'currentGroup' | 'currentGroupFailure' | 'isRefreshingGroups' | 'savedSingleEntries'
  >
  readonly kiosk: Pick<ReturnType<typeof useKioskMode>, 'expectedEntriesData' | 'isKiosk'>
  readonly settings: {
    readonly settings: { readonly account: { kioskExpectedEntryRules: readonly ExpectedEntryRule[] } }
  }
  readonly storage: { readonly kept: Pick<KeptAnswers, 'offlineSingleEntryFormIds'> | undefined }
  readonly user: {
    readonly user: UserRecord | null
    readonly isAthlete: boolean
    hasPermission: (name: 'Enter Data For Group') => boolean
  }
}

export type CompletionFilter = 'all' | 'completed' | 'incomplete'

const NOBODY: ReadonlySet<number> = new Set()

/** Whom of the current group an entry will be about. */
export class AthleteSelection {
  /** In the order in which they were chosen. */
  selected = NOBODY
  filter: CompletionFilter = 'all'
  /** Another number each time that the list is another one: then the search starts with an empty field. */
  listNumber = 0
  search = ''
  private readonly parts: SelectionParts
  private readonly formId: number | undefined

  /** With a form, that form's expected entries are counted, and it may take one athlete at a time. */
  constructor(parts: SelectionParts, formId?: number) {
    this.parts = parts
    this.formId = formId
    observeFields(this, { except: ['parts', 'formId'] })
  }

  /** Athletes find themselves first. */
  get listed(): readonly ListedPerson[] {
    const { groups, user } = this.parts
    const athletes = groups.athletesInCurrentGroup ?? []
    const { user: self } = user
    return user.isAthlete && self ? [self, ...athletes.filter(({ id }) => id !== self.id)] : athletes
  }

  /** Whether an empty list means that there is nobody. */
  get isKnown() {
    const { currentGroupFailure, isRefreshingGroups } = this.parts.groups
    return this.listed.length > 0 || !(isRefreshingGroups || currentGroupFailure)
  }

  /** A list without anybody can still hold some. */
  get isFiltered() {
    return this.search.trim() !== '' || this.filter !== 'all'
  }

  /** Those whom the search and the filter leave, in the order of the list. */
  get visible(): readonly ListedPerson[] {
    const matches = matcherOf(this.search)
    const found = this.search ? this.listed.filter((_, index) => matches(this.texts[index])) : this.listed
    if (this.filter === 'all' || !this.progress) return found
    return found.filter(({ id }) => this.isComplete(id) === (this.filter === 'completed'))
  }

  get isEverybodySelected() {
    return (
      this.visible.length > 0 &&
      this.selected.size === this.visible.length &&
      this.visible.every(({ id }) => this.selected.has(id))
    )
  }

  /** The athletes choose themselves, and enter their own data. */
  get isKiosk() {
    return this.parts.kiosk.isKiosk
  }

  get allowsGroupEntry() {
    const { storage, user } = this.parts
    const isForOne = storage.kept?.offlineSingleEntryFormIds.some((id) => id === this.formId) ?? false
    return user.hasPermission('Enter Data For Group') && !this.isKiosk && !isForOne
  }

  /** What is expected of everybody with this form, at a kiosk. */
  get rule() {
    if (!this.isKiosk) return undefined
    return this.parts.settings.settings.account.kioskExpectedEntryRules.find(({ formId }) => formId === this.formId)
  }

  /**
   * Whom the entry is about. Somebody who was selected and is hidden by the search now is left out, unless that leaves
   * nobody.
   */
  get chosen() {
    const visible = this.visible.flatMap(({ id }) => (this.selected.has(id) ? id : []))
    const userIds = visible.length > 0 ? visible : [...this.selected]
    const included = new Set(userIds)
    return { userId: [...this.selected].find((id) => included.has(id)), userIds }
  }

  /**
   * Starts anew for another group, and after an entry for one person: a tick that a search hides would
   * make the next one for two. A group stays selected, as it often gets a second form. Goes on until the returned
   * function is called.
   */
  start() {
    const stops = [
      reaction(() => this.parts.groups.currentGroup?.id, this.reset),
      reaction(() => this.listed, this.dropWhoHasLeft),
      reaction(() => this.parts.groups.savedSingleEntries, this.reset),
      // Keeps them at hand: the first search must not wait for them.
      autorun(() => this.texts),
    ]
    return () => stops.forEach((stop) => stop())
  }

  reset = () => {
    this.selected = NOBODY
    this.search = ''
    this.listNumber++
  }

  private dropWhoHasLeft = () => {
    const ids = new Set(this.listed.map(({ id }) => id))
    this.selected = new Set([...this.selected].filter((id) => ids.has(id)))
  }

  searchFor = (text: string) => {
    this.search = text
  }

  setFilter = (filter: CompletionFilter) => {
    this.filter = filter
  }

  /** Without the right to enter data for a group, or with a form that takes none, there is only one at a time. */
  toggle = (id: number) => {
    if (!this.allowsGroupEntry) {
      this.selected = new Set([id])
      return
    }
    const selected = new Set(this.selected)
    if (!selected.delete(id)) selected.add(id)
    this.selected = selected
  }

  toggleAll = () => {
    this.selected = this.isEverybodySelected ? NOBODY : new Set(this.visible.map(({ id }) => id))
  }

  /** How many of the expected entries somebody has made; 0 as long as nobody has counted. */
  completedOf(id: number) {
    return Math.max(0, this.progress?.get(id) ?? 0)
  }

  private isComplete(id: number) {
    const completed = this.progress?.get(id)
    return completed !== undefined && completed >= (this.rule?.quantity ?? 0)
  }

  private get progress() {
    if (!this.rule) return undefined
    const counted = this.parts.kiosk.expectedEntriesData?.find(({ formId }) => formId === this.formId)
    return counted && new Map(counted.users.map(({ id, completed }) => [id, completed]))
  }

  /** What is searched, by the place in the list. */
  private get texts() {
    return this.listed.map(searchText)
  }
}

/**
 * All that is known of somebody, in one text. The full name comes first, as other fields may stand between its parts; the
 * picture's address stays out, as everybody's holds the same words.
 */
function searchText(person: ListedPerson) {
  const values = Object.entries(person).flatMap(([name, value]) =>
    name !== 'avatarUrl' && (typeof value === 'string' || typeof value === 'number') ? value : [],
  )
  return [person.firstName, person.lastName, ...values].join(' ')
}
