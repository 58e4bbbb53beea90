import {
  type GroupAthlete,
  type GroupAthletesReply,
  type GroupRecord,
  presentRecords,
  readText,
  rest6140,
  type SimpleAthlete,
} from '@/api'
import { isList, sortStrings } from '@/forms/engine'

const { GroupAthletesService, GroupsService } = rest6140

/** One group with what is directly inside it; without a group, the top of the tree. */
export interface GroupLevel {
  currentGroup: GroupRecord | null
  subgroups: readonly GroupRecord[]
  athletes: readonly SimpleAthlete[]
}

/** A step on the way from the top of the tree to a group. */
export interface GroupCrumb {
  id: number
  name: string
}

/** The ways to look around in the tree of groups. */
export interface GroupTree {
  /** Without a group when the server doesn't know the id. */
  fetchLevel: (groupId: number) => Promise<GroupLevel>
  fetchTopLevel: () => Promise<GroupLevel>
  fetchBreadcrumb: (group: GroupCrumb) => Promise<readonly GroupCrumb[]>
}

export const NO_LEVEL: GroupLevel = { currentGroup: null, subgroups: [], athletes: [] }

export const byName = (groups: readonly GroupRecord[]) =>
  groups.toSorted((first, second) => sortStrings(first.name, second.name))

const isSimple = (person: GroupAthlete | SimpleAthlete): person is SimpleAthlete => 'lastname' in person

const lastNameFirst = (person: GroupAthlete | SimpleAthlete) =>
  isSimple(person) ? `${person.lastname} ${person.firstname}` : `${person.lastName} ${person.firstName}`

const inAthleteOrder = <Person extends GroupAthlete | SimpleAthlete>(people: readonly Person[]) =>
  people.toSorted((first, second) => sortStrings(lastNameFirst(first), lastNameFirst(second)))

/** In their order, and by names: some servers write nothing for one that somebody doesn't have. */
export const readAthletes = (people: readonly GroupAthlete[]): GroupAthlete[] =>
  inAthleteOrder(
    people.map((person) => ({
      ...person,
      firstName: readText(person.firstName) ?? '',
      lastName: readText(person.lastName) ?? '',
    })),
  )

export const readSimpleAthletes = (people: readonly SimpleAthlete[]): SimpleAthlete[] =>
  inAthleteOrder(
    people.map((person) => ({
      ...person,
      firstname: readText(person.firstname) ?? '',
      lastname: readText(person.lastname) ?? '',
    })),
  )

/** Servers from build 2023.5 on are asked level by level. */
export const groupResources: GroupTree & { fetchCurrentLevel: () => Promise<GroupLevel> } = {
  async fetchCurrentLevel() {
    return levelOf(await GroupAthletesService.getCurrentGroup())
  },

  async fetchLevel(groupId) {
    return levelOf(await GroupAthletesService.getGroup(groupId))
  },

  async fetchTopLevel() {
    const reply = await GroupAthletesService.getTopLevel()
    const level = levelOf(reply)
    if (!reply || reply.groups.length < 2) return level
    return { ...level, currentGroup: null, subgroups: byName(reply.groups.map(withoutSubgroups)) }
  },

  async fetchBreadcrumb({ id, name }) {
    const parents = (await GroupsService.getGroup(id)) ?? []
    const crumbs = [...parents.toReversed(), { id, name }]
    // The server may list the group itself.
    return crumbs.filter((crumb, index) => crumbs.findIndex((earlier) => earlier.id === crumb.id) === index)
  },
}

/** The group that a reply names first. */
function levelOf(reply: GroupAthletesReply | null | undefined): GroupLevel {
  if (!reply) return NO_LEVEL
  if (!isList(reply.groups)) throw new TypeError('The answer holds no list of groups')
  const [group] = reply.groups
  if (!group) return NO_LEVEL
  return {
    currentGroup: withoutSubgroups(group),
    subgroups: byName(group.subgroups ?? []),
    athletes: readSimpleAthletes(presentRecords(reply.athleteMap)),
  }
}

function withoutSubgroups(reply: GroupAthletesReply['groups'][number]): GroupRecord {
  const { subgroups: _, ...group } = reply
  return group
}

const SEARCHED = ['persons.firstname', 'persons.lastname', 'groups.name']

/**
 * Wherever in the tree a group or an athlete has the longest of the words in its name. A test is about one field, and people
 * type first and last names together: so whoever asks has to look for all of the words in what comes. With a test for each
 * word, "Maya T" would bring everybody with a "t".
 */
export function searchGroupResources(text: string) {
  const [word = ''] = text.split(/\s+/).toSorted((one, other) => other.length - one.length)
  const quoted = `"${word.replaceAll(/["\\]/g, String.raw`\$&`)}"`
  return GroupAthletesService.getAllGroups(`or(${SEARCHED.map((field) => `conti(${field},${quoted})`).join(',')})`)
}
