/*
 * Checks what a question to the site sends and how its reply is judged, with a double in place of
 * the network. `answerRequests` sets what the double replies, `sentRequests` keeps what reached
 * it, and `kelvoraAPI` holds the server, site, app id, owner and session token. That connection is
 * shared, so the setup resets it before a test. What `setRequestConfig` changes in the first test
 * is module state and holds for the tests after it.
 */
import { answerRequests, type HttpReply, sentRequests } from '@/platform/http/double'

import { kelvoraAPI } from './connection'
import { FormType } from './enumerations'
import { performKelvoraRequest, setRequestConfig } from './request'
import {
  IApplicationService,
  IEventService,
  IFormService,
  IProfileService,
  IUserDefinedDatabaseService,
} from './services'

/**
 * The leading slashes are stripped before the path is joined to the site, so this goes to
 * `/rowing/api/v3/forms/osiics`.
 */
const ask = () => performKelvoraRequest(null, 'GET', '//api/v3/forms/osiics')

beforeEach(() => {
  kelvoraAPI.reset()
  kelvoraAPI.setServer('HTTP://Club.Example/')
  kelvoraAPI.setSite('Rowing')
  kelvoraAPI.setAppId('com.example.app')
  sentRequests.length = 0
})

test('a request goes to the site with the headers in their order', async () => {
  answerRequests(() => ({ body: [1] }))
  kelvoraAPI.setSessionToken('t1')
  setRequestConfig({ includeSessionCookie: true, timeout: 5 })

  await expect(performKelvoraRequest({ a: 1 }, 'POST', 'x', null, { apiVersion: '6.13.5' })).resolves.toEqual([1])
  await ask()

  expect(sentRequests[0]).toMatchObject({
    origin: 'https://club.example',
    path: '/rowing/x',
    body: { a: 1 },
    timeout: 5,
  })
  // Compared as a list of pairs, since a comparison of objects would not notice a changed order.
  expect(Object.entries(sentRequests[0]!.headers)).toEqual([
    ['X-GWT-Permutation', expect.stringMatching(/^[0-9A-F]{32}$/)],
    ['session-header', 't1'],
    ['Content-Type', 'application/json; charset=utf-8'],
    ['X-APP-ID', 'com.example.app'],
    ['Cache-Control', 'no-cache'],
    ['Pragma', 'no-cache'],
    ['Expires', '0'],
    ['Cookie', 'JSESSIONID=t1;'],
    ['api-version', '6.13.5'],
  ])
  expect(sentRequests[1]!.path).toBe('/rowing/api/v3/forms/osiics')
  expect(sentRequests[1]!.headers).not.toHaveProperty('api-version')
})

test("an answer tells the server's time, unless the phone has slept before it was read", async () => {
  const [clock, hour] = [jest.spyOn(Date, 'now'), 3_600_000]
  const answerAfter = (passed: number, date: number) =>
    answerRequests(() => {
      // The clock moves while the request is under way. `askedAt` was taken before sending, so
      // `passed` is how long the reply seems to have taken.
      clock.mockReturnValue(Date.now() + passed)
      return { headers: { date: new Date(date).toUTCString() } }
    })
  const now = Date.UTC(2027, 0, 4, 12)
  clock.mockReturnValue(now)
  answerAfter(3 * hour, now)
  await ask()
  // Three hours lie between asking and reading, so the date is passed over and the phone's own
  // clock still counts.
  expect(kelvoraAPI.toServerClock()).toBe(now + 3 * hour)
  answerAfter(1000, now)
  await ask()
  // The phone stands at now + 3 h + 1 s, but this reply took one second, so its date counts and
  // the server's time is now.
  expect(kelvoraAPI.toServerClock()).toBe(now)
  clock.mockRestore()
})

test('nothing is sent without a site', async () => {
  kelvoraAPI.setSite('')
  // The check comes before `leave`, so this is a plain error and not a classified one.
  await expect(ask()).rejects.toEqual(new Error('API Request Failed. Critical Information Missing.'))
  expect(sentRequests).toEqual([])
})

test('whatever somebody still waits for ends when they leave, and reaches nobody else', async () => {
  const replies: ((reply: Partial<HttpReply>) => void)[] = []
  answerRequests(() => new Promise((resolve) => void replies.push(resolve)))
  kelvoraAPI.setOwner('maya')
  const hers = ask()
  kelvoraAPI.setOwner('maya')
  kelvoraAPI.setOwner('martin')
  // Awaited before any reply is released: the change of owner alone must end the wait.
  await expect(hers).rejects.toMatchObject({ subType: 'WhoAskedHasLeftException' })
  const his = ask()
  for (const reply of replies) reply({ body: [1] })
  await expect(his).resolves.toEqual([1])
})

// Two records cut off in the middle and a page behind a leading space. `isNoAnswer` goes by how
// the text begins, so status 200 does not help them.
test.each(['{"groups":[{"id":501', '[{"id":', ' <!DOCTYPE html><title>Maintenance</title>'])(
  'no answer, whatever its status: %s',
  async (body) => {
    answerRequests(() => ({ body }))
    await expect(ask()).rejects.toMatchObject({ type: 'NotOkayResponse', status: 200 })
  },
)

// None of these bodies looks like a page or a cut-off record, so `isNoAnswer` lets them pass and
// the check of the expected shape has to refuse them. The 500 is part of a body; the reply's own
// status stays 200.
test.each<[string, ask: () => Promise<unknown>, body: unknown]>([
  ['whether an entry is there', () => IEventService.getEventsForUsersOnFormInTimeRange([1], 2, 3, 4), undefined],
  ['an entry', () => IEventService.findById(1), { status: 500 }],
  ['a form', () => IFormService.getById(FormType.EVENT, 1), { status: 500 }],
  ['profiles', () => IProfileService.findAll(1), undefined],
  ['the records of a database', () => IUserDefinedDatabaseService.getSuggestions({}, 1), { status: 500 }],
  ['a site', () => IApplicationService.getApplicationDescriptionMobile('', 'rowing', true), 'OK'],
])('who asks for %s takes no other answer for one', async (_, askFor, body) => {
  answerRequests(() => ({ body }))
  await expect(askFor()).rejects.toMatchObject({ type: 'NotOkayResponse', status: 200 })
})

// `askSite` takes over the token before it looks for an exception in the body, so an exception
// renews it too. It skips only an undefined header, which is why an empty one still counts.
test.each<[what: string, reply: Partial<HttpReply>, token: string]>([
  ['a success renews it', { headers: { 'session-header': 't2' } }, 't2'],
  ['an empty one ends it', { headers: { 'session-header': '' } }, ''],
  ['a success without one leaves it', {}, 't1'],
  ['an exception renews it', { headers: { 'session-header': 't2' }, body: { __is_rpc_exception__: true } }, 't2'],
  ['an error status leaves it', { headers: { 'session-header': 't2' }, status: 401 }, 't1'],
])('the session token: %s', async (_, reply, token) => {
  answerRequests(() => reply)
  kelvoraAPI.setSessionToken('t1')
  await ask().catch(() => {})
  expect(kelvoraAPI.sessionToken).toBe(token)
})

test.each<[what: string, meanwhile: () => void, token: string]>([
  ['signing out', () => kelvoraAPI.reset(), ''],
  ['changing the server', () => kelvoraAPI.setServer('other.example'), ''],
  [
    'going to another server and back',
    () => {
      // The server ends up the same, so comparing its name would not reveal the change. `askSite`
      // therefore hands `renewSessionToken` the `connection` it read before sending.
      kelvoraAPI.setServer('other.example')
      kelvoraAPI.setServer('club.example')
    },
    '',
  ],
  ['another sign-in', () => kelvoraAPI.setSessionToken('t3'), 't3'],
])('%s ends the session for good, whatever arrives later', async (_, meanwhile, token) => {
  answerRequests(() => {
    meanwhile()
    return { headers: { 'session-header': 't2' } }
  })
  kelvoraAPI.setSessionToken('t1')
  // The answer itself still arrives; only the token that came with it is refused.
  await ask()
  expect(kelvoraAPI.sessionToken).toBe(token)
})
