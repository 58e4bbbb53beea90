import { compareStructural, reaction, runInAction } from 'mobx'

import {
  appFailure,
  type GroupAthlete,
  type GroupMembers,
  type GroupRecord,
  IMembershipService,
  logFailure,
  type SimpleAthlete,
  Subgroups,
  type UserRecord,
} from '@/api'
import { askServer, type useOffline } from '@/offline'
import type { useUser } from '@/session'
import { observeFields } from '@/state'
import type { CurrentStorage, SavedAccount } from '@/storage'

import { type GroupCrumb, groupResources, type GroupTree, searchGroupResources, readAthletes } from './groupLevels'
import { loadCurrentGroup, type LoadedGroup, loadGroup } from './loadGroup'
import { fullName, sharedNames, usernameAmong, withUsername } from './names'

export interface GroupsParts {
  readonly accounts: { readonly currentAccount: Pick<SavedAccount, 'kelvoraVersion'> | null }
  readonly auth: { readonly isAuthed: boolean }
  readonly offline: Pick<ReturnType<typeof useOffline>, 'isAuthedOffline' | 'isOnline' | 'whileOnline'>
  readonly storage: Pick<CurrentStorage, 'kept' | 'keep'>
  readonly user: Pick<ReturnType<typeof useUser>, 'user' | 'getRole'>
}

/** What can be under way: one of each kind, but any number of searches. */
type Task = 'current group' | 'level' | 'people' | 'search'

const hasId = (id: number) => (person: { readonly id: number }) => person.id === id

/**
 * The group that a coach works with, and the way to the others. All that belongs to a group is set at once, so that its
 * name never stands over somebody else's athletes.
 */
export class GroupsStore {
  currentGroup: GroupRecord | null = null
  subgroups: readonly GroupRecord[] = []
  simpleAthletesInCurrentGroup: readonly SimpleAthlete[] = []
  /** Null when nobody knows them, and when the coach has switched to a group without any. */
  athletesInCurrentGroup: readonly GroupAthlete[] | null = []
  /** By the id of the form that they are for. */
  defaultPerformanceStandards: Readonly<Record<string, number>> = {}
  /** Why the current group could not be fetched the last time, if so. What was there before it stays. */
  currentGroupFailure: unknown = null
  /** How many entries have been saved that are about one person. Whom the next one is about is chosen anew. */
  savedSingleEntries = 0
  private coachingStaff: readonly GroupAthlete[] = []
  private tree: GroupTree = groupResources
  private tasks: readonly Task[] = []
  /** Another one after each sign-out: answers to an earlier one count for nothing. */
  private signIn = {}
  /** The current group is the device's copy, which lacks subgroups, staff and standards. */
  private isOfflineCopy = false
  private readonly parts: GroupsParts | null

  /** Without its parts it has no groups. */
  constructor(parts: GroupsParts | null) {
    this.parts = parts
    observeFields(this, { except: ['tree', 'signIn', 'isOfflineCopy', 'parts'] })
  }

  get isRefreshingGroups() {
    return this.tasks.length > 0
  }

  async fetchCurrentGroup() {
    const { currentGroup, parts } = this
    if (!parts || this.tasks.includes('current group')) return
    this.currentGroupFailure = null
    try {
      await this.run(
        'current group',
        () => loadCurrentGroup(parts.accounts.currentAccount?.kelvoraVersion),
        (loaded) => {
          this.tree = loaded.tree
          // The coach may have switched to another one meanwhile.
          if (this.currentGroup !== currentGroup) return
          if (loaded.level.currentGroup) this.adopt(loaded)
          else this.adoptStaff(loaded.members)
        },
      )
    } catch (error) {
      logFailure('[GROUPS]', error)
      this.fail(error)
    }
  }

  /**
   * People join the current group and leave it while its coach stays signed in, at a kiosk for months. The members are asked
   * for only after a change, as that also makes it the coach's group on other devices.
   */
  async followCurrentGroup() {
    const { currentGroup, subgroups, simpleAthletesInCurrentGroup: athletes } = this
    if (!currentGroup || !this.parts?.auth.isAuthed || this.isOfflineCopy || this.isRefreshingGroups) return
    try {
      const level = await this.run('people', () => this.tree.fetchLevel(currentGroup.id))
      const isSame = compareStructural(level, { currentGroup, subgroups, athletes })
      if (!isSame && level?.currentGroup && this.currentGroup === currentGroup)
        await this.changeActiveGroup(currentGroup.id)
    } catch (error) {
      logFailure('[GROUPS]', error)
    }
  }

  /** For looking around: the current group stays. Nothing while another group is fetched, and without a connection. */
  async fetchGroupById(groupId: number) {
    if (!this.canFetchLevel) return undefined
    return this.run('level', () => this.tree.fetchLevel(groupId))
  }

  /** The top of the tree, like `fetchGroupById`. */
  async fetchTopLevelGroup() {
    if (this.tasks.includes('level')) return undefined
    return this.run('level', () => this.tree.fetchTopLevel())
  }

  /** The path from the top of the tree down to the group; nothing without a connection. */
  async fetchGroupBreadcrumb(group: GroupCrumb) {
    return this.parts?.offline.isOnline ? this.tree.fetchBreadcrumb(group) : undefined
  }

  /** False when another group is being fetched, and without a connection. */
  async changeActiveGroup(groupId: number) {
    if (!this.canFetchLevel) return false
    const loaded = await this.run(
      'level',
      () => loadGroup(this.tree, groupId),
      (group) => this.adopt(group),
    )
    return loaded !== undefined
  }

  /** Fetches the people of the current group anew. */
  async fetchAthleteInfo(groupId: number) {
    const { currentGroup } = this
    if (this.tasks.includes('people')) return
    await this.run(
      'people',
      () => IMembershipService.getGroupMembers(groupId, Subgroups.ALL),
      (members) => {
        if (this.currentGroup !== currentGroup) return
        if (members?.athletes?.length) this.athletesInCurrentGroup = readAthletes(members.athletes)
        this.adoptStaff(members)
      },
    )
  }

  noteSingleEntry() {
    this.savedSingleEntries++
  }

  /** In the whole tree, for groups and athletes whose name contains the text. */
  async searchGroups(text: string) {
    return this.run('search', () => searchGroupResources(text))
  }

  getAthleteById(id: number): UserRecord | GroupAthlete | undefined {
    return this.signedInUser(id) ?? this.athletesInCurrentGroup?.find(hasId(id))
  }

  getCoachById(id: number): UserRecord | GroupAthlete | undefined {
    return this.signedInUser(id) ?? this.coachingStaff.find(hasId(id))
  }

  getAthleteOrCoachById(id: number) {
    return this.getAthleteById(id) ?? this.getCoachById(id)
  }

  /** With the username, where others in the current group have the same name. */
  nameOf(person: UserRecord | GroupAthlete | undefined) {
    return withUsername(fullName(person), this.usernameApart(person))
  }

  /** Only of somebody whose name others in the current group have, too. */
  usernameApart(person: UserRecord | GroupAthlete | undefined) {
    return usernameAmong(this.sharedNames, person)
  }

  /** Fetches the group of each coach who signs in, until the returned function is called. */
  start() {
    return reaction(
      () => ({
        isAuthed: this.parts?.auth.isAuthed ?? false,
        isAuthedOffline: this.parts?.offline.isAuthedOffline ?? false,
      }),
      ({ isAuthed, isAuthedOffline }) => {
        const isCoach = this.parts?.user.getRole() === 'coach'
        if (!isAuthed && !isAuthedOffline) this.clear()
        else if (isCoach && isAuthed && (!this.currentGroup || this.isOfflineCopy)) void this.fetchCurrentGroup()
        else if (isCoach && !isAuthed && !this.currentGroup) this.fetchOfflineCurrentGroup()
      },
      { equals: compareStructural, fireImmediately: true },
    )
  }

  private get sharedNames() {
    return sharedNames(this.athletesInCurrentGroup ?? [])
  }

  private get canFetchLevel() {
    return Boolean(this.parts?.offline.isOnline) && !this.tasks.includes('level')
  }

  private signedInUser(id: number) {
    const user = this.parts?.user.user
    return user?.id === id ? user : undefined
  }

  /** Gives nothing, and `take` gets nothing, when whoever asked has left meanwhile. */
  private async run<Answer>(task: Task, request: () => Promise<Answer>, take?: (answer: Answer) => void) {
    const { parts, signIn } = this
    if (!parts) return undefined
    this.tasks = [...this.tasks, task]
    try {
      const answer = await askServer(parts.offline, request())
      if (this.signIn !== signIn) return undefined
      runInAction(() => take?.(answer))
      return answer
    } catch (error) {
      if (this.signIn !== signIn) return undefined
      throw error
    } finally {
      if (this.signIn === signIn) this.finish(task)
    }
  }

  private finish(task: Task) {
    this.tasks = this.tasks.toSpliced(this.tasks.indexOf(task), 1)
  }

  private fail(failure: unknown) {
    this.currentGroupFailure = failure
  }

  private adopt({ level, athletes, members }: LoadedGroup) {
    this.currentGroup = level.currentGroup
    this.subgroups = level.subgroups
    this.simpleAthletesInCurrentGroup = level.athletes
    this.athletesInCurrentGroup = athletes
    this.adoptStaff(members)
    this.currentGroupFailure = null
    this.isOfflineCopy = false
    this.parts?.storage.keep({ offlineCurrentGroup: level.currentGroup, offlineAthletesInCurrentGroup: athletes })
  }

  /** What an answer doesn't hold stays as it was. */
  private adoptStaff(members: GroupMembers | null | undefined) {
    const { coachingStaff, defaults } = members ?? {}
    if (coachingStaff) this.coachingStaff = coachingStaff
    if (defaults?.formIdToDefaultPerformanceStandardId) {
      this.defaultPerformanceStandards = defaults.formIdToDefaultPerformanceStandardId
    }
  }

  private fetchOfflineCurrentGroup() {
    const { offlineCurrentGroup, offlineAthletesInCurrentGroup } = this.parts?.storage.kept ?? {}
    if (offlineCurrentGroup) this.currentGroup = offlineCurrentGroup
    else this.fail(appFailure('NoResponse'))
    if (offlineAthletesInCurrentGroup) this.athletesInCurrentGroup = offlineAthletesInCurrentGroup
    this.isOfflineCopy = true
  }

  private clear() {
    this.signIn = {}
    this.tasks = []
    this.tree = groupResources
    this.currentGroup = null
    this.subgroups = []
    this.simpleAthletesInCurrentGroup = []
    this.athletesInCurrentGroup = null
    this.defaultPerformanceStandards = {}
    this.coachingStaff = []
    this.currentGroupFailure = null
    this.isOfflineCopy = false
  }
}
