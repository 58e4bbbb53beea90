import { kelvoraAPI } from '@/api'
import { i18n } from '@/i18n'
import { sentRequests } from '@/platform/http/double'

import { anna, serve } from './testSession'
import { UserStore } from './UserStore'

const ben = { ...anna, user: { id: 8, username: 'ben', language: 'Simplified Chinese', avatarId: 3, skypeName: 'key' } }

let store: UserStore

beforeEach(() => {
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('com.example.qpx')
  store = new UserStore()
})

test('an administrator counts as a coach, and rights are what the server says to the letter', () => {
  store.populateUser({ ...anna, isAdmin: true, isAthlete: false, permissions: ['Enter data'] })
  expect([store.userTypeCheck(), store.hasPermission('Enter Data')]).toEqual(['coach', false])
})

test('the app speaks the language of whoever signs in, and nothing of them stays after they leave', () => {
  store.populateUser(ben)
  expect([i18n.language, store.language]).toEqual(['zh_CN', 'zh_CN'])
  expect(store.getProfileImageUrl()).toBe('https://demo.example.com/northside/profileimage?userid=8&cacheKey=3')
  store.clearUser()
  expect([store.getProfileImageUrl(), store.getApiV1Token(), store.hasPermission('Enter Data')]).toEqual([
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
  store.populateUser(anna)
  const saved = store.setFavoriteEvents([4, 2])
  store.populateUser(ben)
  answer.resolve({ ...anna.user, favoriteEvents: [4, 2] })
  expect(await saved).toBe(true)
  expect(store.user?.username).toBe('ben')
})

test('account changes need the current password', async () => {
  serve({ updateAccountDetails: () => ({ ...anna.user, knownAs: 'Anni', language: 'German' }) })
  store.populateUser(anna)
  sentRequests.length = 0
  expect(await store.updateAccountSettings({ knownAs: 'Anni' }, '')).toBe(false)
  expect(await store.changePassword('', 'new')).toBe(false)
  expect(sentRequests).toHaveLength(0)
  expect(await store.updateAccountSettings({ knownAs: 'Anni' }, 'pool-1')).toBe(true)
  expect([store.user?.knownAs, i18n.language]).toEqual(['Anni', 'de'])
})
