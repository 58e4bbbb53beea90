/*
 * Runs events, screens, users and flags against doubles of the platform's services. The tests
 * share the module's state and `kelvoraAPI`, so their order counts: the first one connects to
 * club.com/rowing, and the later ones expect that in their keys.
 */
import { kelvoraAPI, type UserRecord } from '@/api'
import { sentEvents } from '@/platform/analytics/double'
import { identifiedContexts } from '@/platform/flags/double'

import { identify, ldIdentify, screen, setOptOut, startLogging, track } from '.'

// A release build: others send nothing.
jest.mock('@/config', () => {
  // Outside development mode `startLogging` creates a client and the release stage is
  // "production", which the last test expects.
  const config = jest.requireActual<{ AppConfig: object }>('@/config')
  return {
    ...config,
    AppConfig: { ...config.AppConfig, STAFF_EMAIL_DOMAINS: ['varnholt.example'] },
    IS_DEV_MODE: false,
  }
})

/**
 * Takes the events out as it reads them, so the next test starts with none.
 */
const sent = () => sentEvents.splice(0)
const anna: UserRecord = { id: 7, username: 'anna', emailAddress: 'anna@varnholt.example' }

beforeAll(() => {
  jest.spyOn(console, 'info').mockImplementation()
  startLogging()
})

test('every event says which site and app it is from, whatever the caller calls its own properties', () => {
  // Tracked before a site is set, so "Unknown" replaces the caller's "mine".
  track('Report Run', { rows: 3, siteName: 'mine' })
  kelvoraAPI.setServer('club.com')
  kelvoraAPI.setSite('rowing')
  screen('Home')
  expect(sent()).toMatchObject([
    { name: 'Report Run', properties: { oskeryApp: { name: 'qpxApp' }, rows: 3, siteName: 'Unknown' } },
    { name: 'Home', properties: { serverName: 'club.com', siteName: 'rowing' } },
  ])
})

test('screens that report themselves, unnamed events and users who opted out are left out', () => {
  for (const name of ['ReportView', 'DashboardView', 'DashboardList', 'FormView', '']) screen(name)
  track('')
  setOptOut(true)
  track('Pin')
  identify(anna)
  // The next test needs `identify` to send again.
  setOptOut(false)
  expect(sent()).toEqual([])
})

test("users are told apart by their site, and the maker's own people by their address", () => {
  identify(anna)
  // Ends with the staff domain, but not with "@" and the domain.
  identify({ ...anna, emailAddress: 'anna@notvarnholt.example' })
  expect(sent().map(({ name, properties }) => [name, properties])).toEqual([
    ['club.com/rowing~7', { isStaff: true }],
    ['club.com/rowing~7', { isStaff: false }],
  ])
})

test('flags are evaluated for all that is known by then', async () => {
  await ldIdentify('application')
  await ldIdentify('organization')
  await ldIdentify('user', '7')
  expect(identifiedContexts.at(-1)).toMatchObject({
    application: { releaseStage: 'production' },
    organization: { key: 'club.com-rowing' },
    user: { key: 'club.com-rowing-7', userId: '7' },
  })
})
