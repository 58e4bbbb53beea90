/*
 * Checks which addresses count as a site, how addresses are cleaned, and which files are asked for
 * with the session.
 */
import { formatUrl, KLSiteRegex } from './addresses'
import { kelvoraAPI } from './connection'
import { fileHeaders, imageSource, withApiToken } from './serverFiles'

// What follows the last dot must be two to four small letters and then "/", which rules out
// "coach", "COM" and a port. The site name may have 64 characters, not 65.
test.each([
  ['club.example.com/rowing', true],
  ['https://www.club.com/Rowing-2', true],
  [`club.com/${'a'.repeat(64)}`, true],
  [`club.com/${'a'.repeat(65)}`, false],
  ['club.coach/rowing', false],
  ['club.COM/rowing', false],
  ['club.com:8080/rowing', false],
  ['club.com/rowing/', false],
  ['club.com/rowing/team', false],
  ['club.com/rowing_team', false],
  ['club.com/my rowing', false],
  ['http://club.com/rowing', false],
])('%s is a site: %s', (address, valid) => {
  expect(KLSiteRegex.test(address)).toBe(valid)
})

test('addresses lose their protocol, blanks and one closing slash, and get "https://" on request', () => {
  expect(formatUrl(' HTTP://Club.com/a/ ')).toBe('Club.com/a')
  expect(formatUrl('http://club.com//', true)).toBe('https://club.com/')
  // Without trimming, both the blank and the slash stay.
  expect(formatUrl('club.com/ ', false, false)).toBe('club.com/ ')
  expect(formatUrl(undefined, true)).toBe('')
})

test('the session goes with files of the connected server only', () => {
  // The server comes first, because setting another one clears the session token.
  kelvoraAPI.setServer('club.com')
  kelvoraAPI.setSessionToken('t1')

  expect(fileHeaders('https://Club.com/rowing/file?id=1')).toEqual({ Cookie: 'JSESSIONID=t1;', 'session-header': 't1' })
  // The server's name at the start of another host or inside a path is not enough, nor is its host
  // without https.
  for (const address of [
    'https://club.com.evil.com/a',
    'https://evil.com/https://club.com/',
    'http://club.com/a',
    '/a',
  ]) {
    expect(fileHeaders(address)).toEqual({})
  }

  // The server writes some of its own addresses this way.
  expect(imageSource(withApiToken('http://club.com/a?id=1', 'key'))).toEqual({
    uri: 'https://club.com/a?id=1&token=key',
    headers: { Cookie: 'JSESSIONID=t1;', 'session-header': 't1' },
  })
})
