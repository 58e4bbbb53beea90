import { compareShallow, reaction, when } from 'mobx'

import { track } from '@/analytics'
import { type GroupAthletesReply, type GroupRecord, isForNobody, logFailure, type SimpleAthlete } from '@/api'
import { i18n, matcherOf } from '@/i18n'
import { getTranslatedErrorMessage } from '@/session'
import { Fetched, observeFields } from '@/state'

import { type GroupCrumb, type GroupLevel, NO_LEVEL, readSimpleAthletes } from './groupLevels'
import type { GroupsStore } from './GroupsStore'

type Groups = Pick<
  GroupsStore,
  | 'currentGroup'
  | 'currentGroupFailure'
  | 'isRefreshingGroups'
  | 'subgroups'
  | 'simpleAthletesInCurrentGroup'
  | 'fetchGroupById'
  | 'fetchTopLevelGroup'
  | 'fetchGroupBreadcrumb'
  | 'changeActiveGroup'
  | 'searchGroups'
>

/** A group that was found, with those of its athletes who have the name that was looked for. */
export interface FoundGroup {
  group: GroupRecord
  athletes: readonly SimpleAthlete[]
}

/**
 * A coach's way through the tree of groups: what they look at, how they got there, and what they search for. It begins
 * at the current group, and goes there again whenever that changes.
 */
export class GroupBrowser {
  level = NO_LEVEL
  /** The group that should be on view and could not be fetched, and why. */
  missing: { groupId: number; failure: unknown } | null = null
  /** Another number after each search that has led somewhere: the next one starts with an empty field. */
  searchCount = 0
  /** What went wrong last, for the coach to read while it is shown. */
  notice = ''
  isNoticeShown = false
  isSwitching = false
  private switchCount = 0
  private readonly path = new Fetched<readonly GroupCrumb[]>('[GROUPS]')
  private readonly found = new Fetched<readonly FoundGroup[]>('[GROUPS]')
  private readonly groups: Groups

  constructor(groups: Groups) {
    this.groups = groups
    observeFields(this, { except: ['switchCount', 'path', 'found', 'groups'] })
  }

  /** From the top down to the group on view. */
  get breadcrumb(): readonly GroupCrumb[] {
    return this.path.value ?? []
  }

  /** Null while nobody searches. */
  get results() {
    return this.hasSearchFailed ? [] : this.found.value
  }

  /** The last search found nothing because it wasn't done. */
  get hasSearchFailed() {
    return this.found.failure !== null
  }

  /** Follows the current group until the returned function is called. */
  start() {
    const { groups } = this
    return reaction(
      (): GroupLevel => ({
        currentGroup: groups.currentGroup,
        subgroups: groups.subgroups,
        athletes: groups.simpleAthletesInCurrentGroup,
      }),
      (level) => this.show(level),
      { equals: compareShallow, fireImmediately: true },
    )
  }

  /** For a coach who comes to look around: without a current group, there is nothing to see but the top of the tree. */
  enter = async () => {
    const { groups } = this
    await when(() => !groups.isRefreshingGroups)
    const isSomewhere = this.level.currentGroup !== null || this.level.subgroups.length > 0 || this.missing !== null
    if (!isSomewhere && !groups.currentGroupFailure) await this.openTop()
  }

  open = async (groupId: number) => {
    this.show(NO_LEVEL)
    try {
      const level = await this.groups.fetchGroupById(groupId)
      if (!level) return
      this.arrive(level)
      if (level.currentGroup) track('Group Selected', { groupSelected: level.currentGroup.name })
      else this.tell(i18n.t('errors.unknown'))
    } catch (error) {
      logFailure('[GROUPS]', error)
      this.miss(groupId, error)
    }
  }

  openTop = async () => {
    try {
      const level = await this.groups.fetchTopLevelGroup()
      if (!level) return
      this.path.clear()
      this.arrive(level)
    } catch (error) {
      this.fail(error)
    }
  }

  /** Makes the group on view the current one. True when it is. */
  async switchGroup() {
    const { currentGroup } = this.level
    if (!currentGroup || this.isSwitching) return false
    this.isSwitching = true
    try {
      const isSwitched = await this.groups.changeActiveGroup(currentGroup.id)
      track('Group Switched', { groupSwitchCount: this.switchCount++ })
      return isSwitched
    } catch (error) {
      this.fail(error)
      return false
    } finally {
      this.endSwitch()
    }
  }

  /** Only the newest search counts, and none once the text is cleared. */
  search = async (text: string) => {
    if (!text.trim()) {
      this.closeResults()
      return
    }
    track('Group Searched', { searchScreen: 'SwitchGroup' })
    await this.found.fetch(async () => readFound(await this.groups.searchGroups(text.trim()), text))
  }

  closeResults = () => {
    this.found.clear()
  }

  endSearch = () => {
    this.closeResults()
    this.searchCount++
  }

  setNoticeShown = (isShown: boolean) => {
    this.isNoticeShown = isShown
  }

  private arrive(level: GroupLevel) {
    this.endSearch()
    this.show(level)
  }

  private miss(groupId: number, failure: unknown) {
    this.missing = { groupId, failure }
  }

  private show(level: GroupLevel) {
    this.level = level
    this.missing = null
    const group = level.currentGroup
    if (group) void this.path.fetch(async () => (await this.groups.fetchGroupBreadcrumb(group)) ?? this.breadcrumb)
    else this.path.giveUp()
  }

  private endSwitch() {
    this.isSwitching = false
  }

  private tell(notice: string) {
    this.notice = notice
    this.isNoticeShown = true
  }

  private fail(error: unknown) {
    logFailure('[GROUPS]', error)
    if (!isForNobody(error)) this.tell(getTranslatedErrorMessage(error))
  }
}

/** A group found by its own name may have no such athletes. */
function readFound(reply: GroupAthletesReply | null | undefined, text: string): FoundGroup[] {
  const matches = matcherOf(text)
  return (reply?.groups ?? []).flatMap((group) => {
    const people = readSimpleAthletes((group.athletes ?? []).flatMap((id) => reply?.athleteMap?.[id] ?? []))
    const athletes = people.filter(({ firstname, lastname }) => matches(firstname, lastname))
    return athletes.length > 0 || matches(group.name) ? [{ group, athletes }] : []
  })
}
