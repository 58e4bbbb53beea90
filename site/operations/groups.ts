/*
 * Shows coaches and other staff the groups of an organisation and who belongs to them, and makes
 * onboarding links for single people. Requests for a particular group pass through findGroup,
 * which decides on access, and then through members, which builds the reply. The group last looked
 * at is remembered on the person, and getCurrentGroupAndGroupList reads it back.
 */
import { Subgroups } from '../../src/api/enumerations.ts'
import type { GroupAthlete } from '../../src/api/records.ts'
import type { Group } from '../data/groups.ts'
import type { Person } from '../data/people.ts'
import { SIGN_IN_ORIGIN } from '../data/sites.ts'
import type { GroupTree } from '../groupTree.ts'
import type { Organisation } from '../organisation.ts'
import { noAccess } from '../refusals.ts'
import type { Operations, SignedInCall } from './call.ts'

/**
 * The names come after the spread so that a missing one ends up as empty text instead of
 * undefined. The avatar's id is part of the address, so a changed avatar gets a new address and
 * isn't taken from a cache.
 */
const athlete = ({ host, name }: Organisation, { user }: Person): GroupAthlete => ({
  ...user,
  firstName: user.firstName ?? '',
  lastName: user.lastName ?? '',
  avatarUrl: `https://${host}/${name}/profileimage?userid=${user.id}&cacheKey=${user.avatarId}`,
})

/**
 * The result follows the order of the organisation's people, not that of ids. Repeated ids give
 * one athlete, and ids that match nobody drop out.
 */
const athletesOf = (organisation: Organisation, ids: readonly number[]) =>
  organisation.people.filter(({ user }) => ids.includes(user.id)).map((person) => athlete(organisation, person))

/**
 * An unknown group and a caller who is an athlete get the same refusal, so the reply doesn't tell
 * whether the group exists.
 */
const findGroup = ({ organisation, args, person }: SignedInCall): Group => {
  const group = organisation.groups.find(args.number('groupId'))
  if (!group || person.role === 'athlete') throw noAccess('this group')
  return group
}

/**
 * Athletes of the groups inside count too, unless the request names a subgroups value other than
 * ALL. The coaching staff is every coach of the organisation, whichever the group. If a form has
 * several performance standards, the last one listed becomes its default.
 */
const members = (call: SignedInCall, group: Group) => {
  const { organisation, args } = call
  const ids =
    !args.has('subgroups') || args.number('subgroups') === Subgroups.ALL
      ? organisation.groups.athleteIds(group)
      : group.athleteIds
  return {
    groupId: group.id,
    athletes: athletesOf(organisation, ids),
    coachingStaff: organisation.people
      .filter(({ role }) => role === 'coach')
      .map((coach) => athlete(organisation, coach)),
    defaults: {
      formIdToDefaultPerformanceStandardId: Object.fromEntries(
        organisation.data.performanceStandards.map(({ formId, id }) => [formId, id]),
      ),
    },
  }
}

/** A group with the groups inside it, as servers before build 2023.5 send all of them at once. */
const treeNode = (groups: GroupTree, group: Group): Record<string, unknown> => ({
  group: { id: group.id, name: group.name },
  children: groups.inside(group.id).map((subgroup) => treeNode(groups, subgroup)),
  athleteIds: groups.athleteIds(group),
  athleteCount: group.athleteIds.length,
  allSubgroupsCount: groups.athleteIds(group).length,
})

export const groupOperations: Operations = {
  // Looking at a group's members makes the group the coach's current one; a preview doesn't.
  'membership/getGroupMembers': (call) => {
    // This must come before the assignment, so that a refused request leaves the current group as
    // it was.
    const group = findGroup(call)
    call.person.currentGroupId = group.id
    return members(call, group)
  },

  'membership/previewGroupMembers': (call) => members(call, findGroup(call)),

  'membership/getCurrentGroupAndGroupList': (call) => {
    const { organisation, person } = call
    // When no group is found, the reply keeps the shape that members gives, with groupId -1 and
    // empty lists.
    const current = organisation.groups.find(person.currentGroupId ?? 0)
    return {
      groups: organisation.groups.inside().map((group) => treeNode(organisation.groups, group)),
      members: current ? members(call, current) : { groupId: -1, athletes: [], coachingStaff: [], defaults: {} },
    }
  },

  'membership/getAuthenticationToken': ({ organisation, args, person }) => {
    if (!person.permissions.includes('User Onboarding')) throw noAccess('onboarding')
    const { host, name, accounts } = organisation
    // The person is looked up on behalf of the caller before a token is made. This token is what
    // loginUserAndRegisterIfNecessary signs in with.
    const token = accounts.linkTokenFor(organisation.person(args.number('userId'), person))
    return `${SIGN_IN_ORIGIN}/?${new URLSearchParams({ server: host, site: name, token })}`
  },
}
