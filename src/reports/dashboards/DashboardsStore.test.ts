/*
 * Runs the dashboards store against a mocked summary request: grouping and favourites, shared
 * requests, sign-out, failure, and telling the server's own pages from others. `startStore` gives
 * a signed-in user and a connection that passes answers straight through.
 */
import { observable, runInAction } from 'mobx'

import { type DashboardRecord, ICustomDashboardService, kelvoraAPI, type QueryResult } from '@/api'

import { DashboardsStore } from './DashboardsStore'

const ask = jest.spyOn(ICustomDashboardService, 'getSummary')

/**
 * Ids follow the order of the names, beginning with 1.
 */
const named = (...names: string[]): QueryResult<DashboardRecord> => ({
  totalCount: names.length,
  objects: names.map((name, index) => ({ id: index + 1, name })),
})

function startStore() {
  const auth = observable({ isAuthed: true })
  const user = { favoriteDashboards: [3, 9, 1], language: 'Simplified Chinese' }
  const store = new DashboardsStore({ auth, offline: { whileOnline: (answer) => answer }, user: { user } })
  store.start()
  return { auth, store }
}

beforeEach(() => {
  ask.mockReset()
  jest.spyOn(console, 'warn').mockImplementation()
})

test('dashboards stand under their categories, those without one last', async () => {
  // The text after the first `~~~` is the category, and a third part is dropped. The favourites 3,
  // 9 and 1 become Load and Sleep: no dashboard has the id 9, so it is skipped.
  ask.mockResolvedValue(named('Sleep', 'Squad~~~Monitoring~~~old', 'Load~~~Monitoring'))
  const { store } = startStore()
  expect(store.dashboards).toBeNull()
  await store.fetchDashboards()
  const shown = store.dashboards?.map(({ name, dashboards }) => [name, ...dashboards.map((each) => each.name)])
  expect(shown).toEqual([
    ['Monitoring', 'Load', 'Squad'],
    [undefined, 'Sleep'],
  ])
  expect(store.favoriteDashboards.map(({ name }) => name)).toEqual(['Load', 'Sleep'])
  expect(store.getDashboardById('2')).toMatchObject({ name: 'Squad' })
})

test('several screens that begin together send one request, and a sign-out keeps its answer from the next user', async () => {
  const answer = Promise.withResolvers<QueryResult<DashboardRecord>>()
  ask.mockReturnValue(answer.promise)
  const { auth, store } = startStore()
  // Each `follow` fetches at once, but the second finds the first request still running and joins
  // it.
  const stops = [store.follow(), store.follow()]
  expect(ask).toHaveBeenCalledTimes(1)
  runInAction(() => (auth.isAuthed = false))
  answer.resolve(named('Sleep'))
  await answer.promise
  // Gives the callbacks that wait for the answer time to run; checked sooner, the list would be
  // null anyway.
  await new Promise(setImmediate)
  expect(store.dashboards).toBeNull()
  for (const stop of stops) stop()
})

test('a failed request leaves what there was, and says so', async () => {
  ask.mockResolvedValueOnce(named('Sleep')).mockRejectedValueOnce(new Error('503'))
  const { store } = startStore()
  await store.fetchDashboards()
  await store.fetchDashboards()
  // The second answer fails, yet Sleep from the first is still listed beside the failure.
  expect(store).toMatchObject({ failure: expect.any(Error), allDashboards: [{ name: 'Sleep' }], isRefreshing: false })
})

// Letter case and a written-out default port make no difference. The server's name counts only as
// the whole host, not as its beginning, as a user name before `@`, or in the query.
test.each([
  ['http://PERF.example.com/northside/dashboard', true],
  ['https://perf.example.com:443/', true],
  ['https://perf.example.com.evil.example/', false],
  ['https://perf.example.com@evil.example/', false],
  ['https://evil.example/?perf.example.com', false],
  [String.raw`https://evil.example\@perf.example.com`, false],
  ['about:blank', false],
])('%s is a page of the server: %s', (address, isOwn) => {
  kelvoraAPI.setServer('perf.example.com')
  // No parts are needed, as the check uses only the address and the configured server.
  expect(new DashboardsStore(null).isKelvoraURL(address)).toBe(isOwn)
})
