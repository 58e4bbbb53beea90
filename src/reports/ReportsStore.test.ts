/*
 * Runs a `ReportsStore` against a demonstration site that is started once and reset before each
 * test, with a new sign-in each time. What the store reads from the rest of the app (session,
 * connection, group, forms) is replaced by MobX observables, so a test can change them while a
 * request is on its way. Failures come from faults set on the site through `site.control`, from
 * errors put into those observables, or from a mocked service.
 */
import { observable, runInAction } from 'mobx'

import { FormType, IReportService, type LoginResult, type ReportSettings, ReportSettingsPageType } from '@/api'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../tests/demonstrationSite'
import { type ReportsParts, ReportsStore } from './ReportsStore'

let site: Awaited<ReturnType<typeof startDemonstrationSite>>
let login: LoginResult

/**
 * The people of the current group. Tests use 999 for somebody who isn't one of them.
 */
const ATHLETES = [11, 12, 13, 14].map((id) => ({ id }))
const NAME = 'Daily Wellness'
/**
 * The one event form on the user's list; its profile twin differs in the id, 201. Form 102 is on
 * neither list, and the test of `findRecord` relies on that.
 */
const DAILY_WELLNESS = { id: 101, name: NAME, displayName: NAME, favoriteName: NAME, translatedCategory: '' }
const WELLNESS = { 101: ['Resting Heart Rate (bpm)', 'Fatigue'] }

/**
 * Reads `login`, so it can be called once `beforeEach` has signed in, not while the file loads.
 * The returned observables are the very ones the store watches: change them inside `runInAction`,
 * and what belongs together in a single action.
 */
function startStore() {
  const auth = observable({ isAuthed: true })
  const offline = observable({ isAuthedOffline: false, whileOnline: <Answer>(answer: Promise<Answer>) => answer })
  // With `deep: false` MobX notices when a property is assigned, not when something inside its
  // value changes. Tests therefore put whole new arrays in place.
  const groups = observable<ReportsParts['groups']>(
    {
      athletesInCurrentGroup: ATHLETES,
      currentGroup: { id: 1 },
      currentGroupFailure: null,
      isRefreshingGroups: false,
      // Does nothing, so a `currentGroupFailure` that a test has set is still there after the
      // store has tried again.
      fetchCurrentGroup: async () => {},
      followCurrentGroup: async () => {},
    },
    {},
    { deep: false },
  )
  const forms = observable<ReportsParts['forms']>({
    allEventForms: [DAILY_WELLNESS],
    allProfileForms: [{ ...DAILY_WELLNESS, id: 201 }],
    eventFailure: null,
    eventForms: [],
    profileFailure: null,
    profileForms: [],
  })
  // As a coach the user may open records of other people, so in `findRecord` the form decides what
  // opens.
  const store = new ReportsStore({
    auth,
    forms,
    groups,
    offline,
    user: { user: login.user, applicationId: 1, getRole: () => 'coach' },
  })
  // Sets up the reactions that clear the lists; without it the sign-out test would find everything
  // still there.
  store.start()
  return { auth, forms, groups, offline, store }
}

beforeAll(async () => {
  site = await startDemonstrationSite()
})
afterAll(() => site.close())
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  await site.control('reset', {})
  login = await signInToDemonstrationSite('martin.osei')
})

/**
 * Turns a table into texts by column, in the order of the rows. Columns `About` and `Fatigue` with
 * the rows `['A', '3']` and `['B']` give `{ About: ['A', 'B'], Fatigue: ['3', ''] }`.
 */
const column = ({ columns, rows }: { columns: readonly string[]; rows: readonly { cells: readonly string[] }[] }) =>
  Object.fromEntries(columns.map((name, index) => [name, rows.map(({ cells }) => cells[index] ?? '')]))

test('a report shows what its settings ask for, in their order', async () => {
  const { store } = startStore()
  // Of 12 and 999 only 12 is in the group, so `peopleOf` leaves one person, and `About` holds a
  // single name.
  const settings = store.createReportSettings({
    type: FormType.EVENT,
    formIDToFieldName: WELLNESS,
    selectedUserIds: [12, 999],
    filters: [{ fieldName: 'Resting Heart Rate (bpm)', operator: 'Greater than', value: '50' }],
    sortBy: [{ columnName: 'Resting Heart Rate (bpm)', ascending: true }],
    dateSelection: { type: 'allselectionmodel', value: { maximumResults: -1 } },
  })
  const found = column(await store.fetchReportBySettings(settings))
  const rates = (found['Resting Heart Rate (bpm)'] ?? []).map(Number)
  expect(new Set(found['About'])).toHaveProperty('size', 1)
  // With fewer than two rates the comparison below would say nothing about their order.
  expect(rates.length).toBeGreaterThan(1)
  expect(rates).toEqual(rates.filter((rate) => rate > 50).toSorted((one, other) => one - other))
})

test('a report that opens sooner than the group is there waits for it, and is about everybody then', async () => {
  const { groups, store } = startStore()
  const settings = store.createReportSettings({ type: FormType.EVENT, formIDToFieldName: WELLNESS })
  runInAction(() => Object.assign(groups, { currentGroup: null, athletesInCurrentGroup: [], isRefreshingGroups: true }))
  const report = store.fetchReportBySettings(settings)
  // Gives a store that doesn't wait the time to go on with nobody in the group, which would show
  // in the result.
  await new Promise(setImmediate)
  // One action, so that nothing reacts to a group whose athletes are still missing.
  runInAction(() =>
    Object.assign(groups, { currentGroup: { id: 1 }, athletesInCurrentGroup: ATHLETES, isRefreshingGroups: false }),
  )
  expect(new Set(column(await report)['About'])).toHaveProperty('size', ATHLETES.length)
})

test('somebody who has left the site keeps nobody from a report', async () => {
  const { groups, store } = startStore()
  // The first run asks for 999 too and is refused. The store then calls `followCurrentGroup`,
  // which here takes 999 off the list; because somebody it asked for is gone, it runs the report
  // again for the remaining four. Had the list stayed the same, the refusal would have been
  // thrown.
  runInAction(() => {
    Object.assign(groups, { athletesInCurrentGroup: [...ATHLETES, { id: 999 }] })
    groups.followCurrentGroup = async () =>
      runInAction(() => void Object.assign(groups, { athletesInCurrentGroup: ATHLETES }))
  })
  const settings = store.createReportSettings({ type: FormType.EVENT, formIDToFieldName: WELLNESS })
  const report = await store.fetchReportBySettings(settings)
  expect(new Set(column(report)['About'])).toHaveProperty('size', ATHLETES.length)
})

test('without a group a report is about those it names; with nobody named it fails', async () => {
  const { groups, store } = startStore()
  const currentGroupFailure = new Error('503')
  // No group, and none being fetched: the store's wait ends at once. `peopleOf` then gives back
  // the chosen ids as they are, so an empty choice ends in this very error, while `[12]` is enough
  // to go on.
  runInAction(() => Object.assign(groups, { currentGroup: null, athletesInCurrentGroup: [], currentGroupFailure }))
  const everybody = store.createReportSettings({ type: FormType.EVENT, formIDToFieldName: WELLNESS })
  await expect(store.fetchReportBySettings(everybody)).rejects.toBe(currentGroupFailure)
  const report = await store.fetchReportBySettings({ ...everybody, selectedUserIds: [12] })
  expect(report.rows.length).toBeGreaterThan(0)
})

test('a saved report is found by its name and keeps its people, whoever it was last run for', async () => {
  const { store } = startStore()
  const settings = store.createReportSettings({
    type: FormType.EVENT,
    formIDToFieldName: WELLNESS,
    selectedUserIds: [],
  })
  // A run is stored on the server as well, with the people it is about filled in. The settings
  // saved afterwards must not have picked those up.
  await store.fetchReportBySettings(settings)
  const named = store.createReportSettings({ currentReportSettings: settings, reportName: 'Everybody' })
  const id = await store.saveReport(named, ReportSettingsPageType.FRONT_PAGE, false)
  // Saving doesn't touch the lists of names, so they have to be fetched before the new name shows.
  await store.fetchReports()
  expect(store.frontPageReports).toContainEqual({ id, name: 'Everybody' })
  expect(store.isUniqueReportName('Everybody')).toBe(false)
  await expect(store.findPageTypeById(id)).resolves.toBe(ReportSettingsPageType.FRONT_PAGE)
  await expect(store.findSavedReport(id)).resolves.toMatchObject({ id, selectedUserIds: [], saved: true })
})

test('a report that others have deleted says so, and leaves the list', async () => {
  const { store } = startStore()
  await store.fetchReports()
  const id = store.reports?.[0]?.id ?? 0
  const refusal = { __is_rpc_exception__: true, type: 'NoSuchReportException' }
  await site.control('fault', { operation: 'report/findSavedReport', body: refusal })
  await expect(store.findSavedReport(id)).rejects.toMatchObject({ subType: refusal.type })
  // The refusal set above still holds. While the renewed lists name the report, that refusal is
  // passed on; now that both come back empty, the store reports it as gone instead.
  await site.control('fault', { operation: 'report/findNamesOfSavedReports', body: [] })
  await expect(store.findSavedReport(id)).rejects.toMatchObject({ subType: 'ReportGoneException' })
  expect(store.reports).toEqual([])
})

test('a list that failed does not say where a report is stored', async () => {
  const { store } = startStore()
  await site.control('fault', { operation: 'report/findNamesOfSavedReports', status: 503 })
  // An id that isn't among the names counts as a front page report, so a failed request taken for
  // an empty list would give a wrong page instead of an error.
  await expect(store.findPageTypeById(8001)).rejects.toMatchObject({ status: 503 })
  expect(store.reports).toBeNull()
})

test('changed settings keep how filters are combined, and what a text, number or flag that says nothing would change', () => {
  const { store } = startStore()
  const ofOtherForm = { formId: 201, fieldName: 'Height', operator: 'Greater than', value: '180' }
  const stored: ReportSettings = {
    ...store.createReportSettings({ type: FormType.EVENT, id: 7, reportName: 'Load', selectedUserIds: [12] }),
    formIDToFieldName: { 101: ['Fatigue'], 201: ['Height'] },
    filters: {
      filters: [ofOtherForm, { formId: 101, fieldName: 'Gone' }],
      formId: 101,
      formType: 0,
      groupIds: [5],
      matchAll: false,
      maximumAge: 20,
      minimumAge: -1,
    },
  }
  const row = { fieldName: 'Fatigue', operator: 'Equal To', value: 'Tired' }
  // Of these only the empty `selectedUserIds` is a real change, as it stands for everybody. The
  // empty name, the id 0 and `saved: false` leave the stored values alone.
  const changes = { filters: [row], reportName: '', id: 0, saved: false, selectedUserIds: [] }
  // The new row takes the place of the filter on form 101, `Gone`. The one on form 201 stays and
  // moves behind it, and `matchAll`, the ages and the groups are kept.
  expect(store.createReportSettings({ currentReportSettings: stored, ...changes })).toEqual({
    ...stored,
    selectedUserIds: [],
    filters: { ...stored.filters, filters: [row, ofOtherForm] },
  })
})

test('only a record that the user may see opens', async () => {
  const { store } = startStore()
  const settings = store.createReportSettings({ type: FormType.EVENT, formIDToFieldName: WELLNESS })
  const { rows } = await store.fetchReportBySettings(settings)
  const id = rows[0]?.id ?? 0
  await expect(store.findRecord(id)).resolves.toMatchObject({
    formId: 101,
    eventId: id,
    clickedThroughFrom: 'report',
  })
  // The record exists, but its form 102 isn't among the user's forms, so the answer is null and
  // not an error.
  const training = store.createReportSettings({ type: FormType.EVENT, formIDToFieldName: { 102: ['Training Load'] } })
  const other = await store.fetchReportBySettings(training)
  await expect(store.findRecord(other.rows[0]?.id ?? 0)).resolves.toBeNull()

  const nicknames = store.createReportSettings({
    type: FormType.PROFILE,
    formIDToFieldName: { 201: ['Nickname'] },
    sortBy: [{ columnName: 'About', ascending: true }],
  })
  const profiles = await store.fetchReportBySettings(nicknames)
  const profile = await store.findRecord(profiles.rows[0]?.id ?? 0, FormType.PROFILE)
  expect(profile).toMatchObject({ formId: 201, formType: FormType.PROFILE, userId: expect.any(Number) })
  expect(profile).not.toHaveProperty('eventId')
})

test("a list of forms that isn't there says nothing of the user's rights", async () => {
  const { forms, store } = startStore()
  const { rows } = await store.fetchReportBySettings(
    store.createReportSettings({ type: FormType.EVENT, formIDToFieldName: WELLNESS }),
  )
  const id = rows[0]?.id ?? 0
  const { allEventForms } = forms
  // Forms that are still being fetched. An answer given now would be null, as if the user had no
  // right to the record.
  runInAction(() => Object.assign(forms, { eventForms: null, allEventForms: [] }))
  const record = store.findRecord(id)
  // Long enough for the store to get the record and come upon the missing list before the forms
  // arrive.
  await new Promise((resolve) => setTimeout(resolve, 50))
  runInAction(() => Object.assign(forms, { eventForms: [], allEventForms }))
  await expect(record).resolves.toMatchObject({ formId: 101 })

  const eventFailure = new Error('503')
  runInAction(() => Object.assign(forms, { eventFailure, allEventForms: [] }))
  await expect(store.findRecord(id)).rejects.toBe(eventFailure)
})

test("a store that doesn't say what it stored has not stored it", async () => {
  const { store } = startStore()
  // Stands in for one call; `store` finds no id in the reply and throws.
  jest.spyOn(IReportService, 'save').mockResolvedValueOnce(null)
  const settings = store.createReportSettings({ type: FormType.EVENT, formIDToFieldName: WELLNESS })
  await expect(store.saveReport(settings, ReportSettingsPageType.REPORTS_PAGE, false)).rejects.toThrow('not stored')
})

test('a sign-out forgets it all; a lost connection leaves the colours of the report on the screen', async () => {
  const { auth, offline, store } = startStore()
  await Promise.all([store.fetchReports(), store.fetchPerformanceStandards()])
  expect(store.reports?.length).toBeGreaterThan(0)
  // Both flags change in one action. In between, the user would be signed in neither way, and the
  // standards would be cleared along with the lists.
  runInAction(() => {
    auth.isAuthed = false
    offline.isAuthedOffline = true
  })
  expect(store.reports).toBeNull()
  expect(store.performanceStandards?.length).toBeGreaterThan(0)
  runInAction(() => (offline.isAuthedOffline = false))
  expect(store.performanceStandards).toBeNull()
})
