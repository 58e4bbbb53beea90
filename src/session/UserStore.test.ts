/*
 * Runs the user store against a double of the server: `serve` sets what a request gets,
 * `sentRequests` keeps what went out, and the tests compare the store, the app's language and
 * those requests. They go from filling and emptying the store to saves whose answer comes late,
 * gets lost or is a refusal. Each test has a new store, while the API object and the language are
 * shared. Several calls turn a rejection into false, so an expected false can also stand for a
 * failed call.
 */
import { kelvoraAPI } from '@/api'
import { i18n } from '@/i18n'
import { HttpFailure } from '@/platform/http'
import { sentRequests } from '@/platform/http/double'

import { anna, serve } from './sessionForTests'
import { UserStore } from './UserStore'

const ben = { ...anna, user: { id: 8, username: 'ben', language: 'Simplified Chinese', avatarId: 3, skypeName: 'key' } }

/**
 * The server reports an exception as an answer of this shape. A wrong password settles the
 * question, while an ended session leaves it open, so `verifyPassword` gives false for the first
 * and rejects for the second.
 */
const exception = (type: string, detailMessage = '') => ({ __is_rpc_exception__: true, type, value: { detailMessage } })
const wrongPassword = exception('LoginException', 'Username or password incorrect')
const sessionEnd = exception('NotLoggedInException')
/**
 * It throws instead of returning, so a handler that ends in it stands for a request that gets no
 * answer.
 */
const silence = () => {
  throw new HttpFailure('Network request failed')
}

let store: UserStore

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation()
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('com.example.qpx')
  store = new UserStore()
})

test('an administrator counts as a coach, and rights are what the server says to the letter', () => {
  store.populateUser({ ...anna, isAdmin: true, isAthlete: false, permissions: ['Enter data'] })
  // `getRole` counts `isAdmin` like `isCoach`, and the small d in "Enter data" is enough for the
  // exact comparison to fail.
  expect([store.getRole(), store.hasPermission('Enter Data')]).toEqual(['coach', false])
})

test('the app speaks the language of whoever signs in, and nothing of them stays after they leave', () => {
  store.populateUser(ben)
  expect([i18n.language, store.language]).toEqual(['zh_CN', 'zh_CN'])
  expect(store.getProfileImageUrl()).toBe('https://demo.example.com/northside/profileimage?userid=8&cacheKey=3')
  // The texts of a site can take the place of the app's own.
  i18n.addResources('en', { 'navigation.tab.reports': 'Their reports' })
  store.clearUser()
  // Starting anew also drops the texts added above, so the tab reads "Reports" again.
  expect([i18n.language, i18n.t('navigation.tab.reports')]).toEqual(['en', 'Reports'])
  expect([store.getProfileImageUrl(), store.getApiToken(), store.hasPermission('Enter Data')]).toEqual([
    null,
    null,
    false,
  ])
  store.populateUser({ ...anna, user: { id: 7, username: 'anna', language: 'Klingon' } })
  expect(i18n.language).toBe('en')
})

test("an answer about one user doesn't turn the next one into them", async () => {
  const answer = Promise.withResolvers()
  serve({ 'favorite-events': () => answer.promise })
  kelvoraAPI.setOwner('anna')
  store.populateUser(anna)
  const saved = store.setFavoriteEvents([4, 2])
  kelvoraAPI.setOwner('ben')
  store.populateUser(ben)
  answer.resolve({ ...anna.user, favoriteEvents: [4, 2] })
  // `saveFavorites` turns the failure into false before it reaches `setUser`, so Anna's record
  // can't replace Ben's.
  expect(await saved).toBe(false)
  expect(store.user?.username).toBe('ben')
})

test.each([
  ['new password', () => store.changePassword('pool-1', 'pool-2')],
  ['change of an account', () => store.updateAccountSettings({ knownAs: 'Anni' }, 'pool-1')],
])('a %s whose user has left is tried on nobody else', async (_, change) => {
  // The handler's own promise never settles, so the change can only end through the switch of
  // owner. Waiting for `asked` makes sure that the request is under way by then.
  const asked = Promise.withResolvers<void>()
  serve({ updateAccountDetails: () => new Promise(() => asked.resolve()) })
  kelvoraAPI.setOwner('anna')
  store.populateUser(anna)
  const changed = change().catch(() => false)
  await asked.promise
  // Forgets what Anna's change has sent so far. Anything found later would be a follow-up:
  // checking the new password, or fetching the newest record, with Ben already in the store.
  sentRequests.length = 0
  kelvoraAPI.setOwner('ben')
  store.populateUser(ben)
  expect(await changed).toBe(false)
  expect(sentRequests).toEqual([])
})

test('a text that the answer leaves empty is missing, as it is after a sign-in', async () => {
  serve({ 'favorite-events': () => ({ ...anna.user, knownAs: null }) })
  store.populateUser(anna)
  expect(await store.setFavoriteEvents([4])).toBe(true)
  expect(store.user?.knownAs).toBeUndefined()
})

test('favourites that the server leaves out stay missing', () => {
  store.populateUser(anna)
  // The record goes back to the server with each change of the account: an empty list would take the favourites away.
  expect(store.user).not.toHaveProperty('favoriteDashboards')
})

test('account changes need the current password', async () => {
  serve({ updateAccountDetails: () => ({ ...anna.user, knownAs: 'Anni', language: 'German' }) })
  store.populateUser(anna)
  sentRequests.length = 0
  expect(await store.updateAccountSettings({ knownAs: 'Anni' }, '')).toBe(false)
  expect(await store.changePassword('', 'new')).toBe(false)
  expect(sentRequests).toHaveLength(0)
  expect(await store.updateAccountSettings({ knownAs: 'Anni' }, 'pool-1')).toBe(true)
  // The language follows the saved record in the answer, not the given changes, which held only
  // `knownAs`.
  expect([store.user?.knownAs, i18n.language]).toEqual(['Anni', 'de'])
})

describe('an account that another device has changed since the sign-in', () => {
  // The null matters: `askForNewest` skips null values, so the favourites [4] known from the
  // sign-in stay, while the new e-mail address replaces the old.
  const newest = { ...anna.user, emailAddress: 'new@example.com', favoriteEvents: null }

  beforeEach(() => {
    store.populateUser({ ...anna, user: { ...anna.user, emailAddress: 'old@example.com', favoriteEvents: [4] } })
    sentRequests.length = 0
  })

  test('keeps that with each change', async () => {
    // Echoing the saved record makes the store show just what was sent.
    serve({ getById: () => newest, updateAccountDetails: ({ body }) => Object(body).saved })
    expect(await store.updateAccountSettings({ knownAs: 'Anni' }, 'pool-1')).toBe(true)
    const expected = { emailAddress: 'new@example.com', favoriteEvents: [4], knownAs: 'Anni' }
    expect(store.user).toMatchObject(expected)
    expect(await store.changePassword('pool-1', 'pool-2')).toBe(true)
    // The server's record still has no `knownAs`, so "Anni" comes from the store, and the password
    // change must send it along.
    expect(sentRequests.at(-1)?.body).toMatchObject({ saved: { ...expected, password: 'pool-2' } })
  })

  test('keeps the favourites and phone numbers that were added there', async () => {
    const [mobile, emergency] = [1, 3].map((type) => ({ countryCode: '49', number: '1', prefix: '151', type }))
    const now = { ...newest, favoriteEvents: [4, 7], phoneNumbers: [emergency] }
    serve({
      'favorite-events': ({ body }) => ({ ...now, favoriteEvents: Object(body).eventIds }),
      getById: () => now,
      updateAccountDetails: ({ body }) => Object(body).saved,
    })
    expect(await store.setFavoriteEvents([5, 4])).toBe(true)
    // Merged from [4] before, [5, 4] chosen here and [4, 7] on the server: 5 was added here and 7
    // there, and the order chosen here leads.
    expect(store.user?.favoriteEvents).toEqual([5, 4, 7])
    // The empty object says that the person saw no phone numbers, so the mobile one counts as
    // added. By default the store's record would be compared, which holds the emergency number by
    // now, and that would count as removed.
    expect(await store.updateAccountSettings({ phoneNumbers: [mobile!] }, 'pool-1', {})).toBe(true)
    expect(store.user?.phoneNumbers).toEqual([emergency, mobile])
  })

  test.each([
    ['Anni', true],
    [undefined, false],
  ])('is found as %s when the answer to a change is lost', async (knownAs, isSaved) => {
    let stored = newest
    const updateAccountDetails = () => {
      // Without a name the record stays as it was. The store then finds `knownAs` neither equal to
      // the change nor different from before, and passes the failure on.
      stored = { ...newest, ...(knownAs && { knownAs }) }
      return silence()
    }
    serve({ getById: () => stored, updateAccountDetails })
    expect(await store.updateAccountSettings({ knownAs: 'Anni' }, 'pool-1').catch(() => false)).toBe(isSaved)
    expect(store.user?.knownAs).toBe(knownAs)
  })
})

test.each([
  ['is wrong', () => wrongPassword, 'no'],
  ['cannot be checked, as nobody answers', () => silence(), 'unknown'],
  ['cannot be checked, as the session has ended', () => sessionEnd, 'unknown'],
])('a password that %s is told from any other', async (_, confirmPassword, answer) => {
  serve({ confirmPassword })
  store.populateUser(anna)
  // Keeps three outcomes apart: true, false and a rejection, which becomes "unknown" below.
  const told = store.verifyPassword('pool-1').then((isRight) => (isRight ? 'yes' : 'no'))
  expect(await told.catch(() => 'unknown')).toBe(answer)
})

test.each([
  ['has the new password', () => true, true],
  ['still has the old one', () => wrongPassword, false],
])(
  'when the answer to a new password is lost and the server %s, that is what counts',
  async (_, confirmPassword, isNew) => {
    serve({ updateAccountDetails: silence, confirmPassword })
    store.populateUser(anna)
    // After the lost answer the store tries "pool-2" with `confirmPassword`. If that is refused,
    // the first failure is thrown again and becomes false here.
    expect(await store.changePassword('pool-1', 'pool-2').catch(() => false)).toBe(isNew)
  },
)
