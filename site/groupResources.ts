/*
 * Answers requests that read groups, their athletes and their parents. Each resource pairs a path
 * pattern with a reader, and the exported list wraps the readers in a check of the site's build
 * number. Those for athletes find their groups in different ways, then share one function that
 * refuses athletes and builds the reply from the group tree and the people.
 */
import type { GroupAthletesReply, GroupRecord } from '../src/api/records.ts'
import { compareVersion } from '../src/api/versions.ts'
import type { Group } from './data/groups.ts'
import type { GroupTree } from './groupTree.ts'
import type { ResourceCall } from './operations/call.ts'
import { ResourceError } from './refusals.ts'

const groupRecord = (groups: GroupTree, group: Group): GroupRecord => {
  const athletes = groups.athleteIds(group)
  return { id: group.id, name: group.name, athletes, athleteCount: athletes.length }
}

/**
 * An unknown group arrives as undefined and is dropped, so the reply is empty rather than an
 * error.
 */
const reply = ({ organisation, person }: ResourceCall, found: readonly (Group | undefined)[]): GroupAthletesReply => {
  if (person.role === 'athlete') throw new ResourceError(403, 'unauthorizedAccess', 'Groups are for staff')
  const { groups, people } = organisation
  const present = found.filter((group) => group !== undefined)
  // The tree's athleteIds takes in nested groups, so athleteMap covers the subgroups too; the set
  // serves for quick lookup when groups share athletes.
  const ids = new Set(present.flatMap((group) => groups.athleteIds(group)))
  const athletes = people.filter(({ user }) => ids.has(user.id))
  return {
    groups: present.map((group) => {
      // Subgroups are listed one level deep, but their athletes include those of the groups
      // further down.
      const subgroups = groups.inside(group.id).map((subgroup) => groupRecord(groups, subgroup))
      return Object.assign(groupRecord(groups, group), { subgroups })
    }),
    athleteMap: Object.fromEntries(
      athletes.map(({ user: { id, firstName = '', lastName = '', avatarId = -1 } }) => [
        id,
        { id, firstname: firstName, lastname: lastName, avatarId },
      ]),
    ),
  }
}

/**
 * Path parts are strings and the tree compares with ===, hence Number. An undefined id becomes
 * NaN, which equals no id, so nothing is found.
 */
const findGroup = ({ organisation }: ResourceCall, id: unknown) => organisation.groups.find(Number(id))

/** `conti(groups.name,"sprint")`: a field whose text contains the words, in any letter case. */
const TEST = /conti\(([\w.]+),"((?:[^"\\]|\\.)*)"\)/g

/** The groups that pass one of the filter's tests, by their own name or by an athlete's. */
const searchGroups = (call: ResourceCall): GroupAthletesReply => {
  const { groups, people } = call.organisation
  // Turns conti(groups.name,"Sprint") into the field groups.name and the words sprint. A backslash
  // is removed and the character after it kept, so an escaped quote is searched as a plain one. If
  // the filter holds no test, no group is found.
  const tests = [...(call.query['filter'] ?? '').matchAll(TEST)].map(([, field, words = '']) => ({
    field,
    words: words.replaceAll(/\\(.)/g, '$1').toLowerCase(),
  }))
  const passes = (name: string, text = '') =>
    tests.some(({ field, words }) => field === name && text.toLowerCase().includes(words))
  const athletes = people.filter(
    ({ user }) => passes('persons.firstname', user.firstName) || passes('persons.lastname', user.lastName),
  )
  const ids = new Set(athletes.map(({ user }) => user.id))
  // Here athleteIds is the group's own list, not the tree's method, so a match on an athlete's
  // name finds the groups that list the athlete directly and not those around them.
  const found = groups.all.filter(
    ({ name, athleteIds }) => passes('groups.name', name) || athleteIds.some((id) => ids.has(id)),
  )
  return reply(call, found)
}

/** From the nearest one up to the top. */
const parentGroups = (call: ResourceCall) => {
  // The tree gives parents from the top down, so they are turned round: for a group in B, which is
  // in A, the reply is B, A.
  const group = findGroup(call, call.parts[0])
  const parents = group ? call.organisation.groups.parents(group) : []
  return parents.toReversed().map(({ id, name }) => ({ id, name }))
}

type Resource = [path: RegExp, read: (call: ResourceCall) => unknown]

/** Older servers know groups by the RPC family alone. */
const sinceBuild20235 = ([path, read]: Resource): Resource => [
  path,
  (call) => {
    // The build number is read at each call, so a description changed while the site runs counts
    // from the next request.
    if (compareVersion(call.organisation.description.buildNumber, '2023.5') === -1) {
      throw new ResourceError(404, 'endpointNotFound', 'This server has no such resource yet')
    }
    return read(call)
  },
]

/**
 * The patterns are anchored at both ends and don't overlap, so their order doesn't matter.
 */
const resources: Resource[] = [
  [/^group-athletes$/, searchGroups],
  [/^group-athletes\/current$/, (call) => reply(call, [findGroup(call, call.person.currentGroupId)])],
  [/^group-athletes\/top-level$/, (call) => reply(call, call.organisation.groups.inside())],
  [/^group-athletes\/(\d+)$/, (call) => reply(call, [findGroup(call, call.parts[0])])],
  [/^groups\/(\d+)\/parents$/, parentGroups],
]

export const groupResources = resources.map(sinceBuild20235)
