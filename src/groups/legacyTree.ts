import {
  type GroupAthlete,
  type GroupRecord,
  type GroupTreeNode,
  type GroupTreeReply,
  IMembershipService,
  type SimpleAthlete,
  Subgroups,
} from '@/api'
import { isList } from '@/forms/engine'

import { byName, type GroupCrumb, type GroupLevel, groupResources, type GroupTree, readAthletes } from './groupLevels'

type Nodes = readonly GroupTreeNode[] | undefined

const listed = (nodes: Nodes): readonly GroupTreeNode[] => (isList(nodes) ? nodes : [])

/** The first with the id; every group is looked at before those inside it. */
export function findGroup(nodes: Nodes, groupId: number): GroupTreeNode | undefined {
  for (const node of listed(nodes)) {
    const found = node.group.id === groupId ? node : findGroup(node.children, groupId)
    if (found) return found
  }
  return undefined
}

/** The path from the top down to the group; empty when the group isn't there. */
export function findBreadcrumbs(nodes: Nodes, groupId: number): GroupCrumb[] {
  for (const { group, children } of listed(nodes)) {
    const below = group.id === groupId ? [] : findBreadcrumbs(children, groupId)
    if (group.id === groupId || below.length > 0) return [{ id: group.id, name: group.name }, ...below]
  }
  return []
}

/** The tree holds only the ids of athletes, so the server is asked who they are. */
export async function findAthletesInGroup(
  { groups, members }: GroupTreeReply,
  groupId: number,
): Promise<GroupAthlete[]> {
  const athleteIds = findGroup(groups, groupId)?.athleteIds
  if (!members?.athletes || !athleteIds) return []
  const preview = await IMembershipService.previewGroupMembers(groupId, Subgroups.ALL)
  const ids = new Set(athleteIds.map(Number))
  return readAthletes(preview?.athletes ?? []).filter(({ id }) => ids.has(id))
}

export const formatGroup = ({ group, athleteIds, allSubgroupsCount, athleteCount }: GroupTreeNode): GroupRecord => ({
  id: group.id,
  name: group.name,
  athleteCount: allSubgroupsCount || athleteCount,
  athletes: athleteIds,
})

const formatAthlete = ({ id, firstName, lastName, avatarId, avatarUrl }: GroupAthlete): SimpleAthlete => ({
  id,
  firstname: firstName,
  lastname: lastName,
  // The oldest servers write the picture's id in the place of its address.
  avatarId: avatarId ?? avatarUrl ?? -1,
})

export const legacyLevel = (node: GroupTreeNode, athletes: readonly GroupAthlete[]): GroupLevel => ({
  currentGroup: formatGroup(node),
  subgroups: byName(listed(node.children).map(formatGroup)),
  athletes: athletes.map(formatAthlete),
})

/** Servers before build 2023.5 send all groups at once. What is missing there they are asked for like newer ones. */
export const legacyTree = (reply: GroupTreeReply): GroupTree => ({
  async fetchLevel(groupId) {
    const node = findGroup(reply.groups, groupId)
    return node ? legacyLevel(node, await findAthletesInGroup(reply, groupId)) : groupResources.fetchLevel(groupId)
  },

  async fetchTopLevel() {
    const athletes = readAthletes(reply.members?.athletes ?? []).map(formatAthlete)
    return { currentGroup: null, subgroups: byName(reply.groups.map(formatGroup)), athletes }
  },

  async fetchBreadcrumb({ id }) {
    return findBreadcrumbs(reply.groups, id)
  },
})
