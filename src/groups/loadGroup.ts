import { compareVersion, type GroupAthlete, type GroupMembers, IMembershipService, Subgroups } from '@/api'

import { type GroupLevel, groupResources, type GroupTree, NO_LEVEL, readAthletes } from './groupLevels'
import { findAthletesInGroup, findGroup, legacyLevel, legacyTree } from './legacyTree'

/** A group with everything that belongs to it. */
export interface LoadedGroup {
  level: GroupLevel
  athletes: GroupAthlete[] | null
  /** Its staff and standards, and once more its athletes, in any order. */
  members: GroupMembers | null | undefined
}

const fetchMembers = (groupId: number) => IMembershipService.getGroupMembers(groupId, Subgroups.ALL)

/** The group that the server has for the coach, if any, and the way to the others. */
export const loadCurrentGroup = (kelvoraVersion: string | undefined): Promise<LoadedGroup & { tree: GroupTree }> =>
  // A server that doesn't tell its build is taken for a new one.
  compareVersion(kelvoraVersion, '2023.5') === -1 ? loadWithWholeTree() : loadFromResources()

async function loadFromResources() {
  const level = await groupResources.fetchCurrentLevel()
  const members = level.currentGroup && (await fetchMembers(level.currentGroup.id))
  const athletes = members?.athletes ? readAthletes(members.athletes) : null
  return { level, athletes, members, tree: groupResources }
}

async function loadWithWholeTree() {
  const reply = await IMembershipService.getCurrentGroupAndGroupList()
  if (!reply?.groups) return { level: NO_LEVEL, athletes: null, members: reply?.members, tree: groupResources }
  const node = findGroup(reply.groups, Number(reply.members?.groupId))
  const athletes = node ? await findAthletesInGroup(reply, node.group.id) : []
  const level = node ? legacyLevel(node, athletes) : NO_LEVEL
  return { level, athletes, members: reply.members, tree: legacyTree(reply) }
}

/** Any group. Asking for its members also makes it the coach's current one on the server, so that comes last. */
export async function loadGroup(tree: GroupTree, groupId: number): Promise<LoadedGroup> {
  const level = await tree.fetchLevel(groupId)
  const members = await fetchMembers(groupId)
  const athletes = members?.athletes?.length ? readAthletes(members.athletes) : null
  return { level, athletes, members }
}
