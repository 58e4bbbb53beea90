/*
 * Runs fetchThemeFromKelvora against prepared answers to its two requests, one for the site's
 * colours and one for its description. Unusable colours fall back to the default theme, while
 * silence about them or a failed description makes the whole call fail.
 */
import { kelvoraAPI } from '@/api'
import { AppConfig } from '@/config'
import { HttpFailure } from '@/platform/http'
import { answerRequests } from '@/platform/http/double'

import { fetchThemeFromKelvora } from './siteTheme'

const { DEFAULT_THEME } = AppConfig
const logo = 'https://club.example.com/rowing/logo.png'

/**
 * The path tells the two requests apart. The status belongs to the theme alone, so the description
 * still brings its logo when the theme fails.
 */
const answer = (theme: object | undefined, status = 200) =>
  answerRequests(({ path }) =>
    path.includes('/theme/get/mobile') ? { status, body: theme } : { body: { headerImageUrl: logo } },
  )

beforeEach(() => {
  kelvoraAPI.setServer('https://club.example.com')
  kelvoraAPI.setSite('rowing')
  kelvoraAPI.setAppId('app')
})

test("a site's colours lose their opacity, and its header picture is the site's own", async () => {
  // The first six digits of #400022FF are kept. The picture's address is built from the site's,
  // whatever the reply says, and the empty logo gives way to the description's.
  answer({ background: '#400022FF', brand: '#FFBE00', enableDarkTheme: false, headerBackgroundImage: null, logo: '' })
  expect(await fetchThemeFromKelvora()).toEqual({
    background: '#400022',
    brand: '#FFBE00',
    enableDarkTheme: false,
    headerBackgroundImage: 'https://club.example.com/rowing/background',
    logo,
  })
})

test('a logo that is no text is none', async () => {
  answerRequests(({ path }) => ({
    body: path.includes('/theme/get/mobile')
      ? { background: '#400022', brand: '#FFBE00', logo: {} }
      : { applicationName: 'Northside' },
  }))
  // This description has no headerImageUrl, so nothing replaces the empty text that the unreadable
  // logo became.
  expect(await fetchThemeFromKelvora()).toMatchObject({ brand: '#FFBE00', logo: '' })
})

test.each([
  ['the request fails', undefined, 500],
  ['there is none', undefined, 200],
  ['a colour is missing', { background: '#400022', brand: '' }, 200],
  ['a colour is none', { background: 'dark', brand: '#FFBE00' }, 200],
])('without a usable theme the default colours hold with the logo: %s', async (_, theme, status) => {
  answer(theme, status)
  // One bad colour drops the whole reply: with 'dark' as background, the valid #FFBE00 isn't used
  // either.
  expect(await fetchThemeFromKelvora()).toEqual({ ...DEFAULT_THEME, logo })
})

test('it fails while the site is silent about its colours, so that those of the time before hold', async () => {
  answerRequests(({ path }) => {
    if (path.includes('/theme/get/mobile')) throw new HttpFailure('The connection was lost')
    return { body: { headerImageUrl: logo } }
  })
  // The description has answered with a logo, yet the call rejects, so a caller doesn't mistake
  // the default colours for the site's.
  await expect(fetchThemeFromKelvora()).rejects.toMatchObject({ type: 'NoResponse' })
})

test("it fails when the site can't be described", async () => {
  answerRequests()
  await expect(fetchThemeFromKelvora()).rejects.toMatchObject({ success: false })
})
