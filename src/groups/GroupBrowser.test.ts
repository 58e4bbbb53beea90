/*
 * Exercises a `GroupBrowser` against a plain object in place of the store. Groups are answered at
 * once, while searches and breadcrumbs stay pending until a test settles them by text or id, so a
 * test can pick the order in which answers arrive. The usual course is to call the browser without
 * waiting, settle an entry of the map, let `settled` run the follow-up work, and then look at the
 * browser's fields.
 */
import type { GroupAthletesReply, GroupRecord } from '@/api'
import { i18n } from '@/i18n'

import { GroupBrowser } from './GroupBrowser'
import { type GroupCrumb, type GroupLevel, NO_LEVEL } from './groupLevels'

const level = (id: number): GroupLevel => ({ ...NO_LEVEL, currentGroup: { id, name: `Group ${id}` } })

/**
 * Leaves the request pending and puts its resolvers in the map. A second request with the same key
 * replaces the first, which could then no longer be answered.
 */
function wait<Key, Answer>(all: Map<Key, PromiseWithResolvers<Answer>>, key: Key) {
  const answer = Promise.withResolvers<Answer>()
  all.set(key, answer)
  return answer.promise
}

/** Groups whose answers come when the test wants them to. */
const answers = () => {
  const breadcrumbs = new Map<number, PromiseWithResolvers<GroupCrumb[]>>()
  const searches = new Map<string, PromiseWithResolvers<GroupAthletesReply>>()
  const groups = {
    currentGroup: null as GroupRecord | null,
    currentGroupFailure: null,
    isRefreshingGroups: false,
    subgroups: [],
    simpleAthletesInCurrentGroup: [],
    fetchGroupById: async (id: number): Promise<GroupLevel | undefined> => level(id),
    fetchTopLevelGroup: async () => NO_LEVEL,
    fetchGroupBreadcrumb: ({ id }: GroupCrumb) => wait(breadcrumbs, id),
    changeActiveGroup: async (_id: number) => true,
    searchGroups: (text: string) => wait(searches, text),
  }
  return { breadcrumbs, groups, searches }
}

/** People look for Anna, and there are two. */
const found = (name: string): GroupAthletesReply => ({
  groups: [{ id: 1, name, athletes: [7, 8, 9] }],
  athleteMap: {
    7: { id: 7, firstname: 'Anna', lastname: 'Lund' },
    8: { id: 8, firstname: 'Ben', lastname: 'Okafor' },
    9: { id: 9, firstname: 'Anna', lastname: 'Berg' },
  },
})

/**
 * `setImmediate` fires after the queued promise callbacks, so the chain of awaits behind an answer
 * has run by then.
 */
const settled = () => new Promise(setImmediate)

test('without a current group a coach begins at the top, and otherwise where they are', async () => {
  const { groups } = answers()
  const top = { ...NO_LEVEL, subgroups: [{ id: 1, name: 'Squad' }] }
  const browser = new GroupBrowser({ ...groups, fetchTopLevelGroup: async () => top })
  await browser.enter()
  expect(browser.level.subgroups).toMatchObject([{ name: 'Squad' }])
  // With group 2 on view, `enter` finds the coach somewhere already and skips `openTop`, which
  // would replace the level.
  await browser.open(2)
  await browser.enter()
  expect(browser.level.currentGroup?.id).toBe(2)
})

test('only the newest search counts, and none once the field is cleared', async () => {
  const { groups, searches } = answers()
  const browser = new GroupBrowser(groups)
  void browser.search('an')
  void browser.search('anna')
  searches.get('anna')?.resolve(found('Sprint'))
  await settled()
  // The older answer arrives last and must not replace Sprint.
  searches.get('an')?.resolve(found('Throws'))
  await settled()
  // Of athletes 7, 8 and 9, Ben is filtered out, and Berg (9) comes before Lund (7) although the
  // reply has them the other way round.
  expect(browser.results).toMatchObject([{ group: { name: 'Sprint' }, athletes: [{ id: 9 }, { id: 7 }] }])

  void browser.search('ben')
  void browser.search('')
  searches.get('ben')?.resolve(found('Throws'))
  await settled()
  expect(browser.results).toBeNull()
})

test('a group is found by its name alone; a search that failed is told from one without results', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const { groups, searches } = answers()
  const browser = new GroupBrowser(groups)
  void browser.search('sprint')
  // Without an `athleteMap`, id 7 leads to nobody and is dropped; the group stays because its own
  // name matches.
  searches.get('sprint')?.resolve({ groups: [{ id: 1, name: 'Sprint', athletes: [7] }] })
  await settled()
  expect(browser).toMatchObject({ results: [{ group: { name: 'Sprint' }, athletes: [] }], hasSearchFailed: false })
  void browser.search('anna')
  searches.get('anna')?.reject(new Error('No answer'))
  await settled()
  expect(browser).toMatchObject({ results: [], hasSearchFailed: true })
})

test('the path is that of the group on view, whichever answer comes last', async () => {
  const { breadcrumbs, groups } = answers()
  const browser = new GroupBrowser(groups)
  // `open` doesn't wait for the breadcrumb, so both paths are still pending after these two calls.
  await browser.open(1)
  await browser.open(2)
  breadcrumbs.get(2)?.resolve([{ id: 2, name: 'Group 2' }])
  await settled()
  breadcrumbs.get(1)?.resolve([{ id: 1, name: 'Group 1' }])
  await settled()
  expect(browser.breadcrumb).toEqual([{ id: 2, name: 'Group 2' }])
})

test('a group that can not be opened or switched to is told of', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const { groups } = answers()
  const browser = new GroupBrowser(groups)
  const failure = new Error('No answer')
  // The browser holds this very object, so a replaced method takes effect at its next call.
  groups.fetchGroupById = () => Promise.reject(failure)
  await browser.open(1)
  expect(browser.missing).toEqual({ groupId: 1, failure })
  groups.fetchGroupById = async () => NO_LEVEL
  await browser.open(1)
  expect(browser.notice).toBe(i18n.t('errors.unknown'))
  groups.fetchGroupById = async (id) => level(id)
  await browser.open(1)
  expect(browser.missing).toBeNull()
  // Group 1 is on view from the last `open`; without it, `switchGroup` would return false before
  // asking for anything.
  groups.changeActiveGroup = () => Promise.reject(Object.assign(new Error('503'), { type: 'NotOkayResponse' }))
  expect(await browser.switchGroup()).toBe(false)
  expect(browser).toMatchObject({ isSwitching: false, notice: 'The server did not respond as expected.' })
})
