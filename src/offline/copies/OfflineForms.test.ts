/*
 * Runs the offline forms against a demonstration site, with doubles for the device's storage and
 * network. Each test signs in afresh, downloads forms, then changes the site, the connection or
 * the account and looks at which copies are left. Refreshes run in the background, so the tests
 * wait for their effects with `until` before they check anything.
 */
import type { LoginResult } from '@/api'
import { storedTexts } from '@/platform/key-value/double'
import { changeNetwork, loseConnection, regainConnection } from '@/platform/network/double'
import { accountStorage } from '@/storage'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../../tests/demonstrationSite'
import { startOffline, until } from '../startForTests'

/**
 * The ids must match those of the demonstration site. The injury form links the treatment form,
 * and the competition form chooses from the venues.
 */
const WELLNESS = 101
const COMPETITION = 107
const INJURY = 104
const TREATMENT = 105
const VENUES = 301

jest.setTimeout(30_000)

let site: Awaited<ReturnType<typeof startDemonstrationSite>>
let login: LoginResult
let running: ReturnType<typeof startOffline>

beforeAll(async () => {
  site = await startDemonstrationSite()
})

afterAll(() => site.close())

// One site serves all tests, and some of them change its forms, so it is reset each time. The
// connection must be back before signing in, because a test may end without one.
beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  await site.control('reset', {})
  storedTexts.clear()
  regainConnection()
  login = await signInToDemonstrationSite('martin.osei')
  running = startOffline(login)
})

afterEach(() => running.stop())

const listed = () =>
  running.forms.offlineEventForms.map(({ name, forms }) => [name, forms.map((form) => form.displayName)])

/**
 * Gives null when there is no copy, since the text "null" matches neither word. Looking for
 * "Venue" as well gives a list for a competition form that lacks "Witness", which the
 * `not.toContain` check below needs.
 */
const fieldNames = (formId: number) =>
  JSON.stringify(JSON.parse(running.forms.getOfflineForm(formId)?.schema ?? 'null'))?.match(/Witness|Venue/g)

test('downloaded forms are there without a connection, with the databases and codes that they choose from', async () => {
  await running.forms.saveAllOfflineFormData([{ id: WELLNESS }, { id: COMPETITION }])
  // Codes are fetched only for a form with a field that asks for them, and neither of these two
  // has one.
  expect(running.forms.osiicsDatabase).toEqual([])
  await running.forms.saveOfflineFormData(INJURY)
  // The second run starts without a connection, so whatever it shows was read from the device's
  // storage.
  running.stop()
  loseConnection()
  running = startOffline(login)
  await until(() => running.offline.isOfflineMode)
  expect(listed()).toEqual([
    ['Competition', ['Competition Result']],
    ['Medical', ['Injury Report']],
    ['Monitoring', ['Daily Wellness']],
  ])
  expect(running.forms.osiicsDatabase.length).toBeGreaterThan(0)
  const { suggestions = [] } = running.forms.getDatabaseById(VENUES) ?? {}
  const { id = 0 } = suggestions[0]?.value ?? {}
  expect(running.forms.getDatabaseRecordById(VENUES, id)?.rows['0']).toMatchObject({ City: 'Northport' })

  running.forms.removeOfflineFormData(COMPETITION)
  // The venues go too, because no remaining form chooses from them.
  expect([listed().length, running.forms.databases]).toEqual([2, []])
})

test('a form whose entries are only added in those of another comes and goes with that one, and no list offers it', async () => {
  await running.forms.saveOfflineFormData(INJURY)
  expect(running.forms.isFormDownloaded(TREATMENT)).toBe(true)
  expect(listed()).toEqual([['Medical', ['Injury Report']]])
  running.forms.removeOfflineFormData(INJURY)
  expect(running.forms.isFormDownloaded(TREATMENT)).toBe(false)
})

test('a database that an earlier version kept for no form is none', async () => {
  // Without `formsInUse`, nothing tells which forms the database belongs to.
  const orphan = { id: VENUES, name: 'Venues', schema: '{}', suggestions: [], records: [] }
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- it lacks a member
  running.settings.setMultipleSettings({ account: { offlineDatabases: [orphan as never] } })
  expect(running.forms.getDatabasesByFormId(WELLNESS)).toEqual([])
  // Saving and removing each write the list of databases anew, so both have to cope with the one
  // that was there before.
  await running.forms.saveOfflineFormData(WELLNESS)
  running.forms.removeOfflineFormData(WELLNESS)
  expect(running.forms.isFormDownloaded(WELLNESS)).toBe(false)
})

test('a download that fails leaves nothing behind, and can be tried again', async () => {
  // Only the translations fail, and only once. The schema and databases may well arrive, but a
  // form is kept only when all its parts are there.
  await site.control('fault', { operation: 'translation/getForForm', status: 503, times: 1 })
  await running.forms.saveOfflineFormData(COMPETITION)
  expect(running.forms.isFormDownloaded(COMPETITION)).toBe(false)
  expect(running.forms.hasDownloadFailed(COMPETITION)).toBe(true)
  await running.forms.saveOfflineFormData(COMPETITION)
  expect(running.forms.isFormDownloaded(COMPETITION)).toBe(true)
})

/**
 * Losing and regaining the connection makes downloads possible again, and that change starts a
 * refresh.
 */
async function reconnect() {
  loseConnection()
  regainConnection()
  await until(() => running.offline.isOnline)
}

test('a changed form is replaced once the new one is there, and a withdrawn one goes; no list is no empty list', async () => {
  await running.forms.saveAllOfflineFormData([{ id: WELLNESS }, { id: COMPETITION }])
  await site.control('form', { id: COMPETITION, newField: 'Witness' })
  await site.control('form', { id: WELLNESS, isWithdrawn: true })
  // The list comes back as null once. Taken for an empty list, it would remove every copy.
  await site.control('fault', { operation: 'form/getSummaryList', body: null, times: 1 })
  await reconnect()
  // Until the list has been asked for, finding the form still there would prove nothing.
  await until(async () => (await site.callsOf('form/summarylist/0')).length > 0)
  expect(running.forms.isFormDownloaded(WELLNESS)).toBe(true)

  // This time the list arrives, so the withdrawn form goes, while the changed one fails at its
  // translations and keeps its old copy. The third connection brings the new field.
  await site.control('fault', { operation: 'translation/getForForm', status: 503, times: 1 })
  await reconnect()
  await until(() => !running.forms.isFormDownloaded(WELLNESS))
  expect(fieldNames(COMPETITION)).not.toContain('Witness')
  await reconnect()
  await until(() => fieldNames(COMPETITION)?.includes('Witness'))
})

test('with mobile data switched off, copies are brought up to date on Wi-Fi alone', async () => {
  await running.forms.saveOfflineFormData(COMPETITION)
  running.settings.setSetting('offlineMobileDataDisabled', true)
  await site.control('form', { id: COMPETITION, newField: 'Witness' })
  const before = (await site.callsOf('form/summarylist/0')).length
  changeNetwork({ isConnected: false, type: 'cellular' })
  changeNetwork({ isConnected: true, type: 'cellular' })
  await until(() => running.offline.isOnline)
  // There is no event to wait for when nothing should happen. The pause gives an unwanted refresh
  // time to show up in the number of calls.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect((await site.callsOf('form/summarylist/0')).length).toBe(before)
  changeNetwork({ type: 'wifi' })
  await until(() => fieldNames(COMPETITION)?.includes('Witness'))
})

test("forms follow their user's language", async () => {
  await running.forms.saveOfflineFormData(WELLNESS)
  const localeOf = () => JSON.parse(running.forms.getOfflineForm(WELLNESS)?.translations ?? '{}').locale
  expect(localeOf()).toBe('en')
  // The schema stays the same here. The copy is replaced because its locale, "en", no longer fits
  // the user's language.
  running.offline.updateUser({ ...login.user, language: 'German' })
  await until(() => localeOf() === 'de')
})

test('what arrives after the account has been closed is for nobody', async () => {
  // Deliberately not awaited: the account closes and another opens while the form is on its way.
  // The result must neither be kept in the new account nor leave the form marked as loading.
  const download = running.forms.saveOfflineFormData(WELLNESS)
  running.settings.openAccount(null)
  running.settings.openAccount(accountStorage(2))
  await download
  expect([running.forms.isFormDownloaded(WELLNESS), running.forms.isOfflineFormLoading()]).toEqual([false, false])
})
