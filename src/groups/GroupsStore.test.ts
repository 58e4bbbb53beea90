/*
 * Runs a real `GroupsStore` against a demonstration server, with small observables for the
 * session, the connection and the device's storage. Changing those observables is what signs a
 * coach in or out: the reaction begun by `groups.start()` sees the flags change and fetches,
 * restores or clears the groups. Tests therefore sign in, wait with `settled`, and then read the
 * store. The server is shared by the whole run, and faults are set on it through `site.control`.
 */
import { observable, runInAction, when } from 'mobx'

import type { GroupAthlete, LoginResult } from '@/api'
import type { KeptAnswers } from '@/storage'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../tests/demonstrationSite'
import { GroupBrowser } from './GroupBrowser'
import { GroupsStore } from './GroupsStore'

let site: Awaited<ReturnType<typeof startDemonstrationSite>>

beforeAll(async () => {
  site = await startDemonstrationSite()
})

afterAll(() => site.close())

/** A coach's device, on which nobody is signed in yet. */
function startDevice(kept: Partial<KeptAnswers> = {}) {
  // Not deep, so the server's result is kept as the object it is and only its replacement is
  // observed.
  const login = observable({ current: null as LoginResult | null }, {}, { deep: false })
  const accounts = observable({ currentAccount: null as { kelvoraVersion: string } | null })
  const auth = observable({ isAuthed: false })
  const offline = observable({
    isAuthedOffline: false,
    isOnline: true,
    whileOnline: <Answer>(answer: Promise<Answer>) => answer,
  })
  const storage = {
    // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- as much as groups read
    kept: kept as KeptAnswers,
    // Writes into the object that `kept` refers to, so a test can read from `storage.kept` what
    // the store has saved.
    keep: (answers: Partial<KeptAnswers>) => void Object.assign(kept, answers),
  }
  const user = {
    // A getter, so that each read follows `login`; a plain property would stay at the null of this
    // moment.
    get user() {
      return login.current?.user ?? null
    },
    getRole: () => (login.current?.isCoach ? ('coach' as const) : ('athlete' as const)),
  }
  const groups = new GroupsStore({ accounts, auth, offline, storage, user })
  // With nobody signed in, the reaction fires at once and clears the store, which leaves
  // `athletesInCurrentGroup` null rather than empty.
  const stop = groups.start()
  return { accounts, auth, groups, login, offline, stop, storage }
}

type Device = ReturnType<typeof startDevice>

/**
 * Builds that begin with 2023.4 sign in at the southern site, others at the northern one. The
 * three changes share one action because the store's reaction watches only the flags and reads the
 * role when it runs: `login` has to be in place by then.
 */
async function signIn({ accounts, auth, login }: Device, username: string, kelvoraVersion = '2024.20.3') {
  const isOld = kelvoraVersion.startsWith('2023.4')
  const result = await signInToDemonstrationSite(
    username,
    isOld ? ['other.example.com', 'southside'] : ['demo.example.com', 'northside'],
  )
  runInAction(() => {
    login.current = result
    accounts.currentAccount = { kelvoraVersion }
    auth.isAuthed = true
  })
}

const signOut = ({ auth, login }: Device) =>
  runInAction(() => {
    auth.isAuthed = false
    login.current = null
  })

/**
 * Returns at once when nothing is under way. That works right after `signIn`, because the reaction
 * has already registered its task when the action ends.
 */
const settled = ({ groups }: Device) => when(() => !groups.isRefreshingGroups)

const lastNames = (people: readonly GroupAthlete[] | null | undefined) => people?.map(({ lastName }) => lastName)
const namesOf = (groups: readonly { name: string }[] | undefined) => groups?.map(({ name }) => name)

// One row for each kind of server: the current group with its subgroups, another group with its
// athletes and path, and the names at the top of the tree.
test.each([
  {
    build: '2024.20.3',
    username: 'martin.osei',
    current: ['Swimming', ['Distance Squad', 'Sprint Squad']],
    other: [504, ['Morrow', 'Sinclair'], ['Swimming', 'Distance Squad', 'Open Water']],
    top: ['Athletics', 'Camp 2019', 'Rehabilitation', 'Swimming'],
  },
  {
    build: '2023.4.1',
    username: 'clara.whitlock',
    current: ['Rowing', ['Sculls']],
    other: [502, ['Diallo', 'Doherty', 'Thornton'], ['Rowing', 'Sculls']],
    top: ['Rowing'],
  },
] as const)('a coach finds the way around on a server of build $build', async ({ build, username, ...expected }) => {
  const device = startDevice()
  const { groups, storage } = device
  await signIn(device, username, build)
  await settled(device)
  expect([groups.currentGroup?.name, namesOf(groups.subgroups)]).toEqual(expected.current)
  // A missing list counts as -1, a length that no array has, so null can't pass for an empty
  // group.
  expect(groups.simpleAthletesInCurrentGroup).toHaveLength(groups.athletesInCurrentGroup?.length ?? -1)
  expect(groups.getCoachById(2)?.firstName).toBeTruthy()

  const [id, athletes, path] = expected.other
  // Not awaited, so that the 'level' task is still under way and the second request is turned away
  // with undefined.
  const looked = groups.fetchGroupById(id)
  expect(await groups.fetchGroupById(id)).toBeUndefined()
  const level = await looked
  expect(level?.athletes.map(({ lastname }) => lastname)).toEqual(athletes)
  expect(namesOf(level?.currentGroup ? await groups.fetchGroupBreadcrumb(level.currentGroup) : [])).toEqual(path)
  // Looking at another group has left the current one alone; only `changeActiveGroup` below
  // replaces it, and the device's copy with it.
  expect(groups.currentGroup?.name).toBe(expected.current[0])
  const top = await groups.fetchTopLevelGroup()
  expect(namesOf(top?.subgroups)).toEqual(expected.top)

  expect(await groups.changeActiveGroup(id)).toBe(true)
  expect([groups.currentGroup?.id, lastNames(groups.athletesInCurrentGroup)]).toEqual([id, athletes])
  expect(storage.kept.offlineCurrentGroup?.id).toBe(id)
  expect(lastNames(storage.kept.offlineAthletesInCurrentGroup)).toEqual(athletes)
  device.stop()
})

describe('of the northern site', () => {
  let device: Device

  beforeEach(async () => {
    jest.spyOn(console, 'warn').mockImplementation()
    // Faults and changed groups would otherwise carry over, as the tests share one site.
    await site.control('reset', {})
    device = startDevice()
  })

  afterEach(() => device.stop())

  test('a group becomes current with all its people, or not at all', async () => {
    const { groups } = device
    // Only one request fails, so the same fetch succeeds when it is repeated below.
    await site.control('fault', { operation: 'membership/getGroupMembers', status: 503, times: 1 })
    await signIn(device, 'martin.osei')
    await settled(device)
    expect(groups).toMatchObject({ currentGroup: null, currentGroupFailure: { status: 503 } })
    await groups.fetchCurrentGroup()
    expect(groups).toMatchObject({ currentGroup: { name: 'Swimming' }, currentGroupFailure: null })

    const swimmers = groups.athletesInCurrentGroup
    await site.control('fault', { operation: 'membership/getGroupMembers', status: 503, times: 1 })
    // Unlike `fetchCurrentGroup`, which keeps the failure in a field, this one passes it on to the
    // caller. Nothing is adopted before all of the group has loaded, so Swimming keeps its
    // athletes.
    await expect(groups.changeActiveGroup(505)).rejects.toMatchObject({ status: 503 })
    expect(groups).toMatchObject({ currentGroup: { name: 'Swimming' }, athletesInCurrentGroup: swimmers })
    expect(await groups.changeActiveGroup(509)).toBe(true)
    expect(groups).toMatchObject({ currentGroup: { name: 'Camp 2019' }, athletesInCurrentGroup: null })
  })

  test('whoever joins the current group is there the next time that somebody looks', async () => {
    await signIn(device, 'martin.osei')
    await settled(device)
    const { groups } = device
    const swimmers = groups.athletesInCurrentGroup
    await groups.followCurrentGroup()
    // The same list, or a coach would lose what is ticked there.
    expect(groups.athletesInCurrentGroup).toBe(swimmers)
    await site.control('group', { id: 502, athletes: 1 })
    // The level now differs from the one held, so this goes on to `changeActiveGroup`, which
    // brings in the new list.
    await groups.followCurrentGroup()
    expect(groups.athletesInCurrentGroup).toHaveLength(15)
  })

  test('a search finds athletes by first and last name together', async () => {
    await signIn(device, 'martin.osei')
    await settled(device)
    const browser = new GroupBrowser(device.groups)
    await browser.search('maya T')
    // A set, because an athlete who belongs to several of the found groups is listed under each of
    // them.
    expect(new Set(browser.results?.flatMap(({ athletes }) => athletes.map(({ lastname }) => lastname)))).toEqual(
      new Set(['Thornton']),
    )
  })

  test('people go by numbers and have names, whatever the server writes', async () => {
    const athletes = [
      { id: '14', firstName: 'Nora', lastName: 'Haugen' },
      { id: 15, firstName: 'Juma', lastName: null },
    ]
    // Two answers are replaced: one for the group fetched at sign-in, one for the switch to 505.
    // Both ways of loading must read people alike.
    await site.control('fault', { operation: 'membership/getGroupMembers', body: { athletes }, times: 2 })
    await signIn(device, 'martin.osei')
    await settled(device)
    const { groups } = device
    // The id '14' has become a number and the null name an empty string, which puts Juma before
    // Haugen.
    const read = [
      { id: 15, firstName: 'Juma', lastName: '' },
      { id: 14, firstName: 'Nora', lastName: 'Haugen' },
    ]
    expect(groups.athletesInCurrentGroup).toEqual(read)
    await groups.changeActiveGroup(505)
    expect(groups.athletesInCurrentGroup).toEqual(read)
  })

  test('what was asked for one coach reaches neither the next one nor the device', async () => {
    const { groups, storage } = device
    await signIn(device, 'martin.osei')
    await settled(device)
    await site.control('fault', { operation: 'membership/getGroupMembers', delay: 300, times: 1 })
    // Awaited only after the next coach has settled, so that it spans the sign-out.
    const late = groups.changeActiveGroup(505)
    signOut(device)
    // Signing out empties the list of tasks at once, although the request itself is still running.
    expect(groups).toMatchObject({ currentGroup: null, isRefreshingGroups: false })
    await signIn(device, 'greta.lindqvist')
    await settled(device)
    // The sign-in has been replaced since the request began, so its answer is dropped before it
    // can be adopted or saved.
    expect(await late).toBe(false)
    expect(groups.currentGroup?.name).toBe('Rehabilitation')
    expect(storage.kept.offlineCurrentGroup?.name).toBe('Rehabilitation')
  })

  test('offline the copy is the current group, until the sign-in is complete', async () => {
    const athlete = { id: 22, firstName: 'Oscar', lastName: 'Lund' }
    // `afterEach` stops only the device that the variable holds by then, so the first one is
    // stopped here.
    device.stop()
    device = startDevice({
      offlineCurrentGroup: { id: 505, name: 'Athletics' },
      offlineAthletesInCurrentGroup: [athlete],
    })
    const { auth, groups, login, offline } = device
    const coach = await signInToDemonstrationSite('jonas.weber')
    runInAction(() => {
      login.current = coach
      offline.isAuthedOffline = true
    })
    // The copy is read synchronously from storage, so there is nothing to wait for.
    expect(groups).toMatchObject({ currentGroup: { name: 'Athletics' }, athletesInCurrentGroup: [athlete] })
    expect(groups.subgroups).toEqual([])

    // Both flags change in one action. Going offline one by one would leave both false for a
    // moment, which counts as a sign-out and clears the groups.
    const goOnline = (isOnline: boolean) =>
      runInAction(() => {
        auth.isAuthed = isOnline
        offline.isAuthedOffline = !isOnline
      })
    goOnline(true)
    await settled(device)
    expect(namesOf(groups.subgroups)).toEqual(['Middle Distance', 'Throws'])

    // The group is no longer a copy, so going offline and back fetches nothing and keeps both
    // subgroups.
    goOnline(false)
    goOnline(true)
    expect(groups).toMatchObject({ isRefreshingGroups: false, subgroups: [{}, {}] })
  })
})

// Of 'a camp' only the longer word counts; Athletics, which has an "a" too, is not in the answer.
test('a search brings those with the longest of its words, and not everybody with an "a"', async () => {
  const device = startDevice()
  await signIn(device, 'martin.osei')
  const found = await device.groups.searchGroups('a camp')
  expect(namesOf(found?.groups)).toEqual(['Camp 2019'])
  device.stop()
})

/**
 * All are called Silva, so two of them share a full name exactly when their first names are equal.
 */
const named = (id: number, firstName: string, username: string) => ({ id, firstName, lastName: 'Silva', username })

test('a username tells apart those who share their name with others in the group', () => {
  const ana = named(1, 'Ana', 'ana.silva')
  const { groups } = startDevice()
  runInAction(() => {
    groups.athletesInCurrentGroup = [ana, named(2, 'Ben', 'ben.silva'), named(3, 'Ana', 'ana.silva2')]
  })
  expect(groups.athletesInCurrentGroup?.map((athlete) => groups.nameOf(athlete))).toEqual([
    'Ana Silva (ana.silva)',
    'Ben Silva',
    'Ana Silva (ana.silva2)',
  ])
  // With the other Ana gone, the name is no longer shared and the username is left out.
  runInAction(() => {
    groups.athletesInCurrentGroup = [ana]
  })
  expect(groups.nameOf(ana)).toBe('Ana Silva')
})
