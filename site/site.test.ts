/*
 * Tests the demonstration server from outside, over real HTTP. One server on a free port serves
 * all tests, and a reset before each gives them fresh data, so no test relies on what another
 * saved. Requests go through `send`; `open` wraps it for one site and carries the session token
 * from reply to request, as an app does. Control requests change the site, plan faults or read the
 * log, and the tests then check what an app would get.
 */
import { type IncomingHttpHeaders, request } from 'node:http'

import { FormFieldTypes } from '../src/forms/engine/FormItemTypes'

import { fieldsOf } from './data/formBuilder'
import { sites } from './data/sites'
import { createServer, type RunningServer } from './server'

interface Reply {
  status: number
  headers: IncomingHttpHeaders
  // What a server answers is whatever it is.
  // oxlint-disable-next-line typescript/no-explicit-any
  body: any
}

let server: RunningServer
/**
 * Collects the server's lines over the whole run; the reset doesn't empty it, so look for a line
 * in it rather than count them.
 */
const log: string[] = []
beforeAll(async () => {
  server = await createServer({ log: (line) => log.push(line) })
})
afterAll(() => server.close())
beforeEach(() => send('POST', '/control/reset'))

/**
 * A text goes out as a form and anything else as JSON, unless the caller's headers say otherwise.
 * Without a body nothing is written, since `JSON.stringify(undefined)` is undefined. Replies of
 * any status resolve; only a broken connection rejects, which the tests of cut-off calls rely on.
 */
const send = (method: string, path: string, body?: unknown, headers: Record<string, string> = {}) =>
  new Promise<Reply>((resolve, reject) => {
    const type = typeof body === 'string' ? 'application/x-www-form-urlencoded' : 'application/json'
    const outgoing = request(
      server.address + path,
      { method, headers: { 'content-type': type, ...headers } },
      (reply) => {
        const chunks: Buffer[] = []
        reply.on('data', (chunk: Buffer) => chunks.push(chunk))
        reply.on('end', () => {
          const text = Buffer.concat(chunks).toString()
          // An empty reply stays an empty text, because `JSON.parse` would throw on it.
          const isJson = reply.headers['content-type']?.includes('json') && text !== ''
          resolve({ status: reply.statusCode ?? 0, headers: reply.headers, body: isJson ? JSON.parse(text) : text })
        })
      },
    )
    outgoing.on('error', reject)
    outgoing.end(typeof body === 'string' ? body : JSON.stringify(body))
  })

/**
 * The server reads the host from the path, so several hosts can share one local address.
 */
const NORTHSIDE = '/hosts/demo.example.com/northside'
const SOUTHSIDE = '/hosts/other.example.com/southside'

/** An app that keeps the newest token. */
const open = (site = NORTHSIDE) => {
  const app = {
    token: '',
    async call(operation: string, args: object = {}) {
      return (await app.send('POST', `api/v2/${operation}`, args)).body
    },
    async send(method: string, path: string, body?: unknown) {
      const reply = await send(method, `${site}/${path}`, body, { 'session-header': app.token })
      // A reply without a new token leaves the old one in use.
      app.token = String(reply.headers['session-header'] ?? app.token)
      return reply
    },
    // The app name is the last part of the site's path, such as 'northside'.
    signIn: (username: string, password = 'Northside7') =>
      app.call('user/loginUser', { username, password, loginProperties: { appName: site.split('/').pop() } }),
  }
  return app
}

const signedIn = async (username: string) => {
  const app = open()
  await app.signIn(username)
  return app
}

// The two families refuse differently: a v2 call describes an exception in its body, while a v3
// call has the status 401 and a list of errors.
it('answers both families only within a session, and keeps older tokens good until it ends', async () => {
  const app = open()
  expect(await app.call('event/findById')).toMatchObject({ type: 'Exception' })
  expect(await app.call('user/ping')).toMatchObject({ __is_rpc_exception__: true, type: 'NotLoggedInException' })
  expect(await app.send('GET', 'api/v3/auth/loggedInUser')).toMatchObject({
    status: 401,
    body: { errors: [{ errorCode: 'notLoggedIn' }] },
  })

  // Makes tokens change early enough for the test: the ping straight after the sign-in must
  // already bring a new one.
  await send('POST', '/control/site', { renewalInterval: 2 })
  await app.signIn('maya.thornton')
  const first = app.token
  expect(await app.call('user/ping')).toBeNull()
  expect(app.token).not.toBe(first)
  const late = { 'session-header': first }
  // Uses the bare `send`, as `app` would put its newest token in the header and leave the older
  // one untested.
  expect((await send('GET', `${NORTHSIDE}/api/v3/auth/loggedInUser`, undefined, late)).status).toBe(200)

  await app.call('user/logout')
  // The logout was sent with a newer token, yet it has to end the first one too, as both belong to
  // one session.
  expect((await send('GET', `${NORTHSIDE}/api/v3/auth/loggedInUser`, undefined, late)).status).toBe(401)
  expect(await app.call('user/isLoggedIn')).toBeNull()
})

// Each reason is just a part of the message. An unknown name and a wrong password must read the
// same, while the last three are refused for the state of their account.
it.each([
  ['maya.thornton', 'wrong', 'Username or password incorrect'],
  ['nobody', 'Northside7', 'Username or password incorrect'],
  ['petra.vogel', 'Northside7', 'too many failed login attempts'],
  ['hugo.martin', 'Northside7', 'not allowed to login via a password'],
  ['oscar.lund', 'Northside7', 'Your account is not active'],
])('refuses %s with the password %s', async (username, password, reason) => {
  const reply = await open().signIn(username, password)
  expect(reply).toMatchObject({ type: 'LoginException', value: { detailMessage: expect.stringContaining(reason) } })
})

it('answers nothing else until the steps of a sign-in are taken', async () => {
  // A fixed code with leading zeros, so that the test knows what to enter and can check the zeros.
  await send('POST', '/control/site', { verificationCode: '001234' })
  const app = open()
  const { loginActions } = await app.signIn('tomas.silva')
  expect(loginActions).toEqual([{ type: 'multifactorauthenticationloginaction', value: { channel: 0 } }])
  // The password alone opens nothing: the same session is refused on both paths to the
  // translations, each with its own type of exception.
  expect(await app.call('translation/getAll')).toMatchObject({ type: 'Exception' })
  expect((await app.send('GET', 'api/v2/translation/all')).body).toMatchObject({ type: 'IncompleteLoginException' })

  await app.call('user/initiateMultiFactorAuthentication', { firstTry: true })
  // The code reaches the test through the `log` option of the server.
  expect(log).toContain('Code for tomas.silva: 001234')
  // The code is sent as a number, which drops the zeros: 1234 has to match '001234'. A wrong code
  // gives an empty text instead of an exception, so the second check is for anything but that.
  expect(await app.call('user/verifyMFA', { verificationCode: 1235 })).toBe('')
  expect(await app.call('user/verifyMFA', { verificationCode: 1234 })).not.toBe('')
  // The request that was refused above now gets through, which shows that the pending step is
  // done.
  expect((await app.send('GET', 'api/v2/translation/all')).body).toEqual({ map: {} })
})

it.each([
  [NORTHSIDE, 'hugo.martin', 'user/getLoginActions', []],
  [SOUTHSIDE, 'amara.diallo', 'user/completeSSOLogin', { user: { username: 'amara.diallo' } }],
])(
  'leaves the session of a single sign-on on %s in a cookie of the host',
  async (site, username, completion, result) => {
    // The body is a text, so it goes out as a form, as the sign-in page would send it.
    const page = await send(
      'POST',
      `${site}/SAMLsso/loginbysso?appType=zuvapp`,
      `username=${username}&password=Northside7`,
    )
    // The app type in the query selects this page; a sign-in without it would lead to the main
    // page.
    expect(page).toMatchObject({ status: 303, headers: { location: '../zuvsso.html' } })
    const cookie = /^JSESSIONID=(\w+); Path=(.+)$/.exec(page.headers['set-cookie']?.[0] ?? '')
    // The cookie's path stops at the host: for '/hosts/demo.example.com/northside' it is
    // '/hosts/demo.example.com'. Sites of different hosts thus keep their cookies apart although
    // they share one address.
    expect(cookie?.[2]).toBe(site.slice(0, site.lastIndexOf('/')))

    const app = open(site)
    // Takes over the token from the cookie without signing in again, so the next call proves that
    // both stand for the same session.
    app.token = cookie?.[1] ?? ''
    expect(await app.call('user/isLoggedIn')).toMatchObject({ user: { username } })
    expect(await app.call(completion, { loginProperties: { appName: site.split('/').pop() } })).toMatchObject(result)
  },
)

/** What a careless server would lose: nulls, blanks, foreign names, gaps between the rows. */
const ROWS = {
  0: { Minutes: '60', 'Session RPE (1-10)': '', Focus: null, ' Ünïcode.[x] ': ' a\n"b" ', __proto: '1.50' },
  3: { Minutes: '007' },
}

// The rows hold texts that look like numbers, such as '007' and '1.50', which must not be
// converted, and row 3 directly after row 0, which must not move up.
it('gives entries back with their rows as they were sent: single, for a group and of a profile', async () => {
  const coach = await signedIn('martin.osei')
  const value = (userId: number, more = {}) => ({
    id: '-1',
    userId: String(userId),
    formId: '101',
    rows: ROWS,
    ...more,
  })
  const single = await coach.call('event/saveIEvent', { event: { type: 'event', value: value(11) } })
  // The id -1 asks for a new entry; sending the id that came back changes that entry, so the same
  // id is expected again.
  const again = value(11, { id: single.id, locked: true })
  expect(await coach.call('event/saveIEvent', { event: { type: 'event', value: again } })).toMatchObject({
    id: single.id,
  })
  // Sent in the order 13, 12, so the check of `group[1]` below also shows that the replies keep
  // the order of the events.
  const events = [13, 12].map((id) => ({ event: { type: 'event', value: value(id) } }))
  const group = await coach.call('event/saveAll', { events, metadata: { type: '0' } })

  const read = async (id: string) => (await coach.send('GET', `api/v2/event/${id}`)).body.value
  expect(await read(single.id)).toMatchObject({ userId: '11', locked: true })
  // Compared with `toEqual`, since `toMatchObject` would let additional fields in the rows pass.
  expect((await read(single.id)).rows).toEqual(ROWS)
  expect(await read(group[1].id)).toMatchObject({ userId: '12', rows: ROWS })

  const { profiles } = await coach.call('profile/findAll', { userId: 11 })
  await coach.call('profile/save', { formId: 201, formData: { ...profiles[0], rows: ROWS } })
  expect((await coach.call('profile/findAll', { userId: 11 })).profiles).toMatchObject([
    { id: profiles[0].id, rows: ROWS },
  ])
})

// The middle day is saved last, so the third entry's average must change after it was saved. It is
// first (80 + 70) / 2 = 75 and then (80 + 60 + 70) / 3 = 70; the second gets (80 + 60) / 2 = 70.
it('works the fields about the past out when an entry is saved, in later entries too', async () => {
  const athlete = await signedIn('maya.thornton')
  const save = async (day: string, weight: string) => {
    const times = { _datetimestring_: day, _starttimestring_: '08:00' }
    const [date = 0, month = 0, year = 0] = day.split('/').map(Number)
    // `Date` counts months from 0, so '02' becomes 1. The time is 8 o'clock local time, matching
    // the start time in the row.
    const startTime = new Date(year, month - 1, date, 8).getTime()
    const value = { id: '-1', userId: '11', formId: '108', startTime, rows: { 0: { 'Weight (kg)': weight, ...times } } }
    return athlete.call('event/saveIEvent', { event: { type: 'event', value } })
  }
  // Each save waits for the one before, because the order of saving is what the test is about.
  const first = await save('01/02/2001', '80.0')
  const third = await save('03/02/2001', '70.0')
  const second = await save('02/02/2001', '60.0')
  const averages = [first, second, third].map(async ({ id }) => {
    const { body } = await athlete.send('GET', `api/v2/event/${id}`)
    return body.value.rows[0]['Average Weight So Far']
  })
  expect(await Promise.all(averages)).toEqual(['80.0', '70.0', '70.0'])
})

it('keeps an id that it never gave, and the data of others, out', async () => {
  const athlete = await signedIn('maya.thornton')
  const save = (id: string, userId: string) =>
    athlete.call('event/saveIEvent', { event: { type: 'event', value: { id, userId, formId: '102', rows: {} } } })
  // The current time in milliseconds serves as an id that the server hasn't given out. It must be
  // refused, not stored as a new entry.
  expect(await save(String(Date.now()), '11')).toMatchObject({ type: 'NoSuchEventException' })
  // Here the id is fine, but the entry is for another person than the athlete who is signed in.
  expect(await save('-1', '12')).toMatchObject({ type: 'UnauthorizedAccessException' })
})

it('fails, holds back and cuts off the calls that a test names, and no others', async () => {
  const app = await signedIn('maya.thornton')
  const entries = () => app.call('event/getEventsOnForm', { formId: 102 })
  // Counts first, so the checks below hold whatever number of entries the data starts with.
  const before = (await entries()).length
  const event = { type: 'event', value: { id: -1, userId: 11, formId: 102, startTime: Date.now(), rows: {} } }

  await send('POST', '/control/fault', {
    operation: 'event/saveIEvent',
    times: 1,
    status: 503,
    body: 'Temporary Outage',
  })
  expect(await app.send('POST', 'api/v2/event/saveIEvent', { event })).toMatchObject({
    status: 503,
    body: 'Temporary Outage',
  })
  // The planned 503 took the place of the site's work, so nothing was saved.
  expect(await entries()).toHaveLength(before)

  // Lets the site do the save and then cuts the reply off. The pattern fits the reading of entries
  // too, but the save uses up the single time, so the count after it gets through.
  await send('POST', '/control/fault', { operation: 'event/*', times: 1, drop: 'reply' })
  await expect(app.call('event/saveIEvent', { event })).rejects.toThrow('socket hang up')
  // The sender saw a failure, yet the entry is there: the case in which sending again would store
  // it twice.
  expect(await entries()).toHaveLength(before + 1)

  // Without `times` the fault lasts: the ping and the request to another host are both cut off.
  await send('POST', '/control/fault', { operation: '*', drop: true })
  await expect(app.call('user/ping')).rejects.toThrow('socket hang up')
  await expect(send('GET', '/hosts/www.example.com/')).rejects.toThrow('socket hang up')
  // Zero times ends the lasting fault, and the ping is answered again.
  await send('POST', '/control/fault', { operation: '*', times: 0 })
  expect(await app.call('user/ping')).toBeNull()
})

// The count is two more than the 300 asked for. Group 501 is read with its subgroups and must come
// to 314.
it('fills a group with as many athletes as a test wants', async () => {
  await send('POST', '/control/group', { id: 504, athletes: 300 })
  const coach = await signedIn('martin.osei')
  const [{ athleteCount }] = (await coach.send('GET', 'api/v3/group-athletes/504')).body.groups
  const { athletes } = await coach.call('membership/getGroupMembers', { groupId: 501, subgroups: 1 })
  expect([athleteCount, athletes.length]).toEqual([302, 314])
})

it('has the same data after every reset, ids included', async () => {
  // Signs in anew at each reading, so it works after a reset as well.
  const read = async () => {
    const app = await signedIn('martin.osei')
    const list = await app.call('event/getEventsOnForm', { formId: 104 })
    const linked = await app.call('event/getSummariesOfIncomingRelatedEvents', { formDataId: list[0].value.id })
    return { list, linked, forms: (await app.send('GET', 'api/v2/form/summarylist/0')).body }
  }
  const before = await read()
  expect(before.linked[0].value.rows[0]['entered-by-user']).toBe('Greta Lindqvist')
  const app = await signedIn('martin.osei')
  // Overwrites an existing entry with empty rows, as the value keeps its id.
  await app.call('event/saveIEvent', { event: { type: 'event', value: { ...before.list[0].value, rows: {} } } })
  // Makes sure that the change shows in what `read` returns; otherwise the comparison after the
  // reset would pass even if nothing was reset.
  expect(await read()).not.toEqual(before)
  await send('POST', '/control/reset')
  expect(await read()).toEqual(before)
})

it('logs each request as the real server would have seen it, and answers for no strange host', async () => {
  // The relay header carries the cookie meant for the site, while `cookie` is the browser's own.
  // The log must show the first under the usual name and no trace of the second.
  await send('POST', `${SOUTHSIDE}/api/v2/user/ping?a=b`, {}, { 'x-relay-cookie': 'JSESSIONID=;', cookie: 'own=1' })
  expect(await send('GET', '/hosts/evil.example.com/northside/api-version')).toMatchObject({ status: 502 })
  // A path without a host belongs to demo.example.com.
  expect((await send('GET', '/northside/api-version')).body).toBe('2024.20.3')
  const { body } = await send('GET', '/control/requests')
  // Exactly two requests: matching an array also checks its length, so neither the refused host
  // nor the reading of the log itself may appear.
  expect(body).toMatchObject([
    { method: 'POST', host: 'other.example.com', path: '/southside/api/v2/user/ping', query: { a: 'b' }, status: 200 },
    { method: 'GET', host: 'demo.example.com', path: '/northside/api-version', status: 200 },
  ])
  expect(body[0].headers).toMatchObject({ host: 'other.example.com', cookie: 'JSESSIONID=;' })
  expect(body[0].headers).not.toHaveProperty('x-relay-cookie')
})

it('has forms for every type of field that the app renders', () => {
  const types = new Set(sites.flatMap(({ forms }) => forms.flatMap(fieldsOf)).map(({ formItemType }) => formItemType))
  // Compares a list of the types without a field, not a count, so a failure names what the data
  // lacks.
  expect(FormFieldTypes.filter((type) => !types.has(type))).toEqual([])
})

/**
 * Each reading is a new sign-in of an athlete, so a change must reach people who didn't make it.
 * It returns text, in which the tests can search for names and their order.
 */
const wellnessForm = async () =>
  JSON.stringify((await (await signedIn('maya.thornton')).send('GET', 'api/v2/form/0/101')).body)

it('changes a form for everybody, and withdraws it until the next reset', async () => {
  await send('POST', '/control/form', { id: 101, newField: 'Mood' })
  expect(await wellnessForm()).toContain('"Mood"')
  // A record changes a field, here its name and whether it is required; null removes it.
  const fields = { 'Body Weight (kg)': { name: 'Weight', required: true }, 'Sleep Quality': null }
  // `behind` gives the field's old name although the same request renames it. The new field must
  // still land after it, which the order in the pattern checks.
  await send('POST', '/control/form', { id: 101, fields, newField: 'Naps', behind: 'Body Weight (kg)' })
  expect(await wellnessForm()).toMatch(/"Weight".*"required":true.*"Naps"/)
  // The quotes matter: they make the pattern match a whole name and not a part of a longer text.
  expect(await wellnessForm()).not.toMatch(/"Body Weight \(kg\)"|"Sleep Quality"/)
  // A field that the form doesn't have is answered with 404, so a misspelt name in a test can't go
  // unnoticed if the status is checked.
  expect(await send('POST', '/control/form', { id: 101, fields: { Mode: null } })).toMatchObject({ status: 404 })
  await send('POST', '/control/form', { id: 101, isWithdrawn: true })
  // A withdrawn form is refused with an exception in the body, so the text is searched for its
  // marker.
  expect(await wellnessForm()).toContain('__is_rpc_exception__')
  await send('POST', '/control/reset')
  expect(await wellnessForm()).not.toMatch(/"Mood"|__is_rpc_exception__/)
})
