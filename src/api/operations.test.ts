/*
 * Checks that the service functions send the requests that the server expects, by calling them
 * against a doubled transport and reading what it recorded. Two tests call every operation of a
 * set of services to compare paths and version headers; the table between them pins down single
 * requests in full. All share the sentRequests array, which is emptied before each use.
 */
import { answerRequests, sentRequests } from '@/platform/http/double'

import * as api from '.'

const { FormType, rest6135, rest6140 } = api

beforeEach(() => {
  api.kelvoraAPI.setServer('club.example')
  api.kelvoraAPI.setSite('rowing')
  api.kelvoraAPI.setAppId('app')
  answerRequests(() => ({}))
  sentRequests.length = 0
})

/** Calls every operation of these services without arguments. */
async function requestsOf(services: readonly object[]) {
  sentRequests.length = 0
  // Calls without arguments may fail, and that doesn't matter here: only the requests sent are of
  // interest, so rejections are swallowed.
  await Promise.allSettled(services.flatMap((service) => Object.values(service).map((call) => call())))
  // A copy, since the shared array is emptied in place by the next use.
  return [...sentRequests]
}

const servicesOf = (door: object) => Object.entries(door).filter(([name]) => /^I?[A-Z]\w+Service$/.test(name))

test('every service object speaks for the server service of its name', async () => {
  const services = servicesOf(api)
  const requests = await requestsOf(services.map(([, service]) => service))
  // One segment for each operation, so the comparison also fails if one sends no request or
  // several. IUserService gives 'user', which is at index 4 of '/rowing/api/v2/user/isLoggedIn',
  // after the empty text before the first slash.
  const segments = services.flatMap(([name, service]) =>
    Object.keys(service).map(() => name.slice('I'.length, -'Service'.length).toLowerCase()),
  )
  expect(requests.map(({ path }) => path.split('/')[4])).toEqual(segments)
})

// An empty object means that the route declares a body or query, even without values. User id 42
// is passed once and fills both path and body. For PROFILE, the older version's query leaves out
// the third argument.
test.each<[request: string, call: () => Promise<unknown>, content: { body?: object; query?: object }]>([
  ['POST v2/user/isLoggedIn', () => api.IUserService.isLoggedIn(), { body: {} }],
  [
    'POST v2/user/mfaSetupUpdateCredentials',
    () => api.IUserService.mfaSetupUpdateCredentials('a@b.example'),
    { body: { emailAddress: 'a@b.example' } },
  ],
  [
    'PATCH v2/user/42/favorite-events',
    () => api.IUserService.setFavoriteEventsForUser(42, [7, 3]),
    { body: { userId: 42, eventIds: [7, 3] } },
  ],
  ['POST v2/person/saveMany', () => api.IPersonService.saveMany([1]), { body: { people: [1] } }],
  [
    'POST v2/dailyreminderremindedgroups/saveMany',
    () => api.IDailyReminderRemindedGroupsService.saveMany([1]),
    { body: { dailyReminderRemindedGroupss: [1] } },
  ],
  ['POST v2/passwordpolicy/deleteMany', () => api.IPasswordPolicyService.deleteMany([1]), { body: { policies: [1] } }],
  [
    'POST v2/event/addRelationShips',
    () => api.IEventService.addRelationShips([1], 2),
    { body: { consequenceFormDataIds: [1], antecendentFormDataId: 2 } },
  ],
  [
    'POST v2/event/removeRelationShips',
    () => api.IEventService.removeRelationShips([1], 2),
    { body: { consequenceFormDataIds: [1], antecedentFormDataId: 2 } },
  ],
  ['GET v2/form/0/7', () => api.IFormService.getById(FormType.EVENT, 7), {}],
  ['GET v2/theme/get/a%2Fb%3Fc', () => api.IThemeService.get('a/b?c'), {}],
  [
    'GET v3/forms/summaries/EVENT',
    () => rest6140.FormSummariesService.getSummaryList(FormType[FormType.EVENT], 'COACH', false),
    { query: { as: 'COACH', incLinkedEntryOnly: false } },
  ],
  [
    'GET v3/forms/summaries/PROFILE',
    () => rest6135.FormSummariesService.getSummaryList('PROFILE', 'ADMIN', false),
    { query: { as: 'ADMIN' } },
  ],
  ['POST v3/forms/event/1/data/2', () => rest6140.EventsService.save(1, 2, { id: 2 }), { body: { event: { id: 2 } } }],
  ['GET v3/users/5/history', () => rest6140.UserHistoryService.getAll(5), { query: {} }],
  ['GET v3/users/5/history/', () => rest6135.UserHistoryService.getAll(5), { query: {} }],
])('%s', async (request, call, content) => {
  await call()
  const { method, path, body, query } = sentRequests[0]!
  expect(`${method} ${path}`).toBe(request.replace(' ', ' /rowing/api/'))
  // What a row doesn't mention has to be null, so a stray body or query fails the test.
  expect({ body, query }).toEqual({ body: null, query: null, ...content })
})

test.each([
  ['6.14.0', rest6140],
  ['6.13.5', rest6135],
])('version %s of the resources names itself', async (version, client) => {
  const requests = await requestsOf(servicesOf(client).map(([, service]) => service))
  // The set folds equal headers into one, so a single operation with another version, or with
  // none, adds a second member and fails.
  expect(new Set(requests.map(({ headers }) => headers['api-version']))).toEqual(new Set([version]))
})
