/*
 * Runs the lookups on a small hand-made tree, then the join between the ids in that tree and the
 * people a mocked server call returns. The ids 1, 12 and 123 share digits and 4 occurs twice, so
 * loose matching or a different search order would show.
 */
import { type GroupAthlete, type GroupTreeNode, IMembershipService } from '@/api'

import { findAthletesInGroup, findBreadcrumbs, findGroup, formatGroup, legacyLevel } from './legacyTree'

const node = (id: number, children?: GroupTreeNode[], more: Partial<GroupTreeNode> = {}): GroupTreeNode => ({
  group: { id, name: `Group ${id}` },
  athleteIds: [],
  athleteCount: 0,
  allSubgroupsCount: 0,
  ...(children && { children }),
  ...more,
})

const tree = [node(1, [node(12), node(3, [node(4)])]), node(2, [node(123, [node(4)])])]

const idsOf = (nodes: readonly { id: number }[]) => nodes.map(({ id }) => id)

test.each([
  [1, [1], [3, 12]],
  [12, [1, 12], []],
  [123, [2, 123], [4]],
  // It stands in two places: the first counts.
  [4, [1, 3, 4], []],
  [5, [], []],
])('group %i', (id, path, subgroups) => {
  const group = findGroup(tree, id)
  expect(idsOf(findBreadcrumbs(tree, id))).toEqual(path)
  // For 5 both sides are undefined: no group is found, and the empty path has no last element.
  expect(group?.group.id).toBe(path.at(-1))
  // Group 1 holds 12 before 3 but gives 3, 12, so numbers in names sort by value.
  expect(group ? idsOf(legacyLevel(group, []).subgroups) : []).toEqual(subgroups)
})

test('a group counts the people of its subgroups, too, if there are any', () => {
  expect(formatGroup(node(1, [], { athleteCount: 7 })).athleteCount).toBe(7)
  expect(formatGroup(node(1, [], { athleteCount: 7, allSubgroupsCount: 9 })).athleteCount).toBe(9)
})

test('the athletes of a group are those that both the tree and the server name, by last name', async () => {
  const people = [
    ['Smith', 'Zoe'],
    ['Smith', 'Anna'],
    ['Brown', 'Carl'],
    ['Young', 'Una'],
  ].map(([lastName = '', firstName = ''], id): GroupAthlete => ({ id, firstName, lastName }))
  jest.spyOn(IMembershipService, 'previewGroupMembers').mockResolvedValue({ athletes: people })
  // Parsed from JSON to get the text "1" past the types; it must still match Anna's id 1. 99 names
  // nobody, and Una's id 3 isn't listed, so both drop out.
  const groups = [node(1, [node(2, [], { athleteIds: JSON.parse('[0, "1", 2, 99]') })])]
  const found = await findAthletesInGroup({ groups, members: { groupId: 1, athletes: [] } }, 2)
  expect(found.map(({ firstName }) => firstName)).toEqual(['Carl', 'Anna', 'Zoe'])
})
