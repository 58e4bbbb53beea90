/*
 * Runs ConnectedApp against a server double that holds profile records and can refuse, ignore or
 * silently keep a save. The helper reads the connection once, so a test starts from an app that
 * already knows the records. What the app concludes is then compared with what the server holds.
 */
import { kelvoraAPI } from '@/api'
import { answerRequests } from '@/platform/http/double'

import { ConnectedApp } from './ConnectedApp'

/**
 * The Garmin form comes second, so the app has to choose by name. Its id 12 must match the
 * record's formId.
 */
const forms = {
  tokenForms: [
    { id: 11, name: 'Polar Access Token' },
    { id: 12, name: 'Garmin Athlete Token Info' },
  ],
}
const offline = { whileOnline: <Answer>(answer: Promise<Answer>) => answer }
const user = { hasPermission: () => true, user: { id: 7 } }

const tokens = { 'Access Token': 'a', 'Access Token Secret': 'b' }

/**
 * The formId is text although the forms have numeric ids: ConnectedApp converts it before
 * comparing. Tokens are read from row 0.
 */
const profile = (formId: number, fields: object) => ({ id: formId, formId: String(formId), rows: { 0: fields } })

/** A server that has these tokens, and what it does when they are to be saved. */
async function readConnection(row: object, save: 'keeps' | 'keeps silently' | 'refuses' | 'ignores' = 'keeps') {
  // The record of form 3 comes first and has a token too, so taking the first record would fail
  // the tests.
  const server = { profiles: [profile(3, { 'Access Token': 'another form’s' }), profile(12, row)] }
  answerRequests(({ path, body }) => {
    if (path.endsWith('/findAll')) return { body: server }
    if (save === 'refuses') return { status: 500 }
    if (save !== 'ignores') server.profiles[1] = Object(body).formData
    return save === 'keeps silently' ? { status: 500 } : {}
  })
  const app = new ConnectedApp('GarminConnect', { forms, offline, user })
  await app.read()
  return { app, server }
}

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation()
  kelvoraAPI.setServer('club.example.com')
  kelvoraAPI.setSite('rowing')
  kelvoraAPI.setAppId('app')
})

// An empty token counts as missing, just like an absent field.
test.each([
  [tokens, true],
  [{ ...tokens, 'Access Token Secret': '' }, false],
  [{ 'Access Token': 'a' }, false],
])('with %j it is connected: %s', async (row, isConnected) => {
  expect((await readConnection(row)).app.isAppConnected).toBe(isConnected)
})

test.each(['keeps', 'keeps silently'] as const)(
  'the tokens are taken away, and nothing else, when the server %s what it gets',
  async (save) => {
    const { app, server } = await readConnection({ ...tokens, Since: 'May' }, save)
    await app.disableConnectedApp()
    expect(app.isAppConnected).toBe(false)
    expect(server.profiles[1]?.rows).toEqual({ 0: { 'Access Token': '', 'Access Token Secret': '', Since: 'May' } })
  },
)

// An ignored save is answered as a success. Only the reading that follows shows that the tokens
// are still there, so disabling has to reject here as well.
test.each(['refuses', 'ignores'] as const)('a server that %s the change leaves the connection', async (save) => {
  const { app } = await readConnection(tokens, save)
  await expect(app.disableConnectedApp()).rejects.toMatchObject({ type: 'NotOkayResponse' })
  expect(app.isAppConnected).toBe(true)
})

test('while the server can’t be asked, nobody knows', async () => {
  const { app } = await readConnection(tokens)
  // The tokens were read before this, but a failure makes them count as unknown. The connection
  // then shows as false, and isKnown tells that apart from a real "no".
  answerRequests(() => ({ status: 503 }))
  await app.read()
  expect(app).toMatchObject({ failure: { status: 503 }, isAppConnected: false, isKnown: false })
})
