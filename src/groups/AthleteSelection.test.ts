/*
 * Tests whom an entry is about as people are ticked, searched, filtered and replaced. Each test
 * builds a fresh selection over the same three athletes, with plain objects for the stores it
 * reads. Only the groups are observable, because the tests change nothing else after the start.
 */
import { observable, runInAction } from 'mobx'

import type { GroupAthlete } from '@/api'

import { AthleteSelection } from './AthleteSelection'

/**
 * The username joins both names with a dot in lower case, which is what the search for "lena.h"
 * relies on.
 */
const athlete = (id: number, firstName: string, lastName: string): GroupAthlete => ({
  id,
  username: `${firstName}.${lastName}`.toLowerCase(),
  firstName,
  middleNames: '',
  lastName,
  avatarUrl: 'https://club.com/profileimage?userid=1',
})

const squad = [athlete(11, 'Maya', 'Thornton'), athlete(12, 'Lena', 'Hoffmann'), athlete(13, 'Liam', 'Castro')]

function startSelection({ isKiosk = false, canEnterForGroup = true, singleEntryFormId = 102 } = {}) {
  // With `deep: false` only replacing a property is noticed, so a test must assign a new list and
  // not alter the old one.
  const groups = observable(
    {
      athletesInCurrentGroup: squad,
      currentGroup: { id: 501, name: 'Swimming' },
      currentGroupFailure: null,
      isRefreshingGroups: false,
      savedSingleEntries: 0,
    },
    {},
    { deep: false },
  )
  // Makes 0, 1 and 2 entries for 11, 12 and 13. With the expected quantity of 1, the last two are
  // complete.
  const counted = { formId: 101, users: [11, 12, 13].map((id) => ({ id, completed: id - 11 })) }
  const selection = new AthleteSelection(
    {
      groups,
      kiosk: { expectedEntriesData: [counted], isKiosk },
      settings: {
        settings: { account: { kioskExpectedEntryRules: [{ formId: 101, frequency: 'day', quantity: 1 }] } },
      },
      storage: { kept: { offlineSingleEntryFormIds: [singleEntryFormId] } },
      user: { user: null, isAthlete: false, hasPermission: () => canEnterForGroup },
    },
    101,
  )
  // Starts the reactions at once; without them a change of group would alter the list but leave
  // ticks and search alone.
  return { groups, selection, stop: selection.start() }
}

const idsOf = (people: readonly { id: number }[]) => people.map(({ id }) => id)

test('an entry is about those who are selected and in sight, or about all who are selected', () => {
  const { selection } = startSelection()
  selection.toggle(13)
  selection.searchFor('maya')
  // The search hides 13, which leaves nobody in sight, so all who are selected count.
  expect(selection.chosen).toEqual({ userId: 13, userIds: [13] })
  selection.toggle(11)
  expect(selection.chosen).toEqual({ userId: 11, userIds: [11] })
  selection.searchFor('')
  // The two results differ in order: `userId` is the one ticked first, `userIds` follows the list.
  expect(selection.chosen).toEqual({ userId: 13, userIds: [11, 13] })
})

test('all in sight are selected at once, and again none', () => {
  const { selection } = startSelection()
  selection.toggle(11)
  selection.searchFor('l')
  // Maya has no "l" in her name, so her tick is hidden and gets replaced, not added to.
  selection.toggleAll()
  expect([...selection.selected]).toEqual(idsOf(selection.visible))
  selection.toggleAll()
  expect(selection.selected.size).toBe(0)
})

// Either condition alone is enough to turn group entry off, and then a new tick replaces the one
// before.
test.each([
  ['without the right to enter data for a group', { canEnterForGroup: false }],
  ['with a form that is excluded from group entry', { singleEntryFormId: 101 }],
])('%s there is one at a time', (_, situation) => {
  const { selection } = startSelection(situation)
  selection.toggle(11)
  selection.toggle(12)
  expect([...selection.selected]).toEqual([12])
})

test.each([
  ['Maya Thornton', [11]],
  ['lena.h', [12]],
  ['13', [13]],
  [' castro ', [13]],
  // Everybody's picture has an address with these words.
  ['profile', []],
])('a search for "%s" finds %j', (text, ids) => {
  const { selection } = startSelection()
  selection.searchFor(text)
  expect(idsOf(selection.visible)).toEqual(ids)
})

test('a kiosk shows who has made the expected entries', () => {
  const { selection } = startSelection({ isKiosk: true })
  selection.setFilter('completed')
  expect(idsOf(selection.visible)).toEqual([12, 13])
  selection.setFilter('incomplete')
  expect(idsOf(selection.visible)).toEqual([11])
})

test('another group starts without a search and with nobody selected', () => {
  const { groups, selection, stop } = startSelection()
  selection.toggle(12)
  selection.searchFor('lena')
  // One action for both changes, so the reactions run once both are made, and before the next
  // line.
  runInAction(() => {
    groups.athletesInCurrentGroup = squad.slice(1)
    groups.currentGroup = { id: 502, name: 'Sprint Squad' }
  })
  expect(selection.selected.size).toBe(0)
  expect(idsOf(selection.visible)).toEqual([12, 13])
  stop()
})

test('whoever leaves the group is no longer selected, and the others still are', () => {
  const { groups, selection, stop } = startSelection()
  selection.toggleAll()
  // The group's id stays the same, so nothing is reset and only the missing athlete is dropped.
  runInAction(() => (groups.athletesInCurrentGroup = squad.slice(1)))
  expect([...selection.selected]).toEqual([12, 13])
  stop()
})
