/*
 * Runs readLink over a table of addresses, each paired with the object it must give, or with
 * undefined where no reader accepts it. Several accepted links carry extras such as password,
 * sessionToken or loginError, and toEqual fails if one of them turns up in the result.
 */
import { readLink } from './readLink'

const kiosk = (url: string) => encodeURIComponent(JSON.stringify({ URL: url, password: 'x', username: 'anna' }))
/**
 * Expected back still encoded as migration, while url and username come from its decoded JSON.
 */
const handover = kiosk('https://demo.example.com/northside')

// An escape cut short, as in %E0%A4%A, makes decodeURIComponent throw, which readLink turns into
// undefined. A value is split off at the first "=" alone, so cipher=ab%2B1== gives ab+1==.
test.each([
  [
    `kelvora://open?migration=${handover}&password=x`,
    { kind: 'kioskHandover', migration: handover, url: 'https://demo.example.com/northside', username: 'anna' },
  ],
  [`kelvora://open?migration=${kiosk('javascript:alert(1)')}`, undefined],
  ['kelvora://open?migration=%E0%A4%A', undefined],
  [
    'kelvora://migrate?app=athlete&cipher=ab%2B1==&iv=q==&sessionToken=x',
    { app: 'athlete', cipher: 'ab+1==', iv: 'q==', kind: 'mobileHandover' },
  ],
  [
    'https://login.example.com/oauth/demo.example.com/northside?code=c&state=s&loginError=x',
    { code: 'c', kind: 'oAuthReturn', server: 'demo.example.com', site: 'northside', state: 's' },
  ],
  ['kelvora://oauth/demo.example.com/northside?code=c', undefined],
  ['kelvora://oauth/demo.example.com:81/northside?code=c&state=s', undefined],
  [
    'kelvora://login?server=demo.example.com&site=northside&token=t&password=x',
    { kind: 'magic', server: 'demo.example.com', site: 'northside', token: 't' },
  ],
  [
    'kelvora://open?user=anna&site=https://demo.example.com/northside&module=event&id=7&formId=3',
    { formId: 3, id: 7, kind: 'record', module: 'event', site: 'https://demo.example.com/northside', user: 'anna' },
  ],
  ['kelvora://open?user=anna&site=https://demo.example.com/northside&module=settings&id=7', undefined],
  ['https://login.example.com/', undefined],
  ['https://login.example.com/dashboards/42', { kind: 'page', page: { name: 'DashboardView', params: { id: 42 } } }],
  ['https://elsewhere.example.com/dashboards/42', undefined],
])('%s', (link, expected) => expect(readLink(link)).toEqual(expected))

test('a link that is longer than any of ours is not read', () => {
  // These 61 characters make links of 161 and 16,061, on either side of the limit of 16,000.
  const link = 'kelvora://login?server=demo.example.com&site=northside&token='
  expect(readLink(link + 't'.repeat(100))).toMatchObject({ kind: 'magic' })
  expect(readLink(link + 't'.repeat(16_000))).toBeUndefined()
})
