/*
 * Checks which addresses open in a dashboard's place and which messages name a record to open.
 */
import { readRecordRequest, staysInside } from './dashboardPage'

const isKelvoraURL = (address: string) => address.startsWith('https://perf.example.com/')

// "tableau" counts for a web address only while it stands before the first "?" or "#"; the mail
// address fails by its scheme.
test.each([
  ['https://perf.example.com/site/dashboard?x=1', true],
  ['about:blank', true],
  ['https://public.tableau.example/views/1', true],
  ['https://charts.example/tableau/1', true],
  ['https://evil.example/?next=tableau', false],
  ['https://evil.example/#tableau', false],
  ['mailto:tableau@club.example', false],
  ['https://other.example/', false],
])('%s stays inside: %s', (address, isInside) => {
  expect(staysInside(address, isKelvoraURL)).toBe(isInside)
})

const request = (payload: unknown, type = 'DBB-redirect-to-event') => JSON.stringify({ type, payload })

test('only a whole request for a record is one', () => {
  expect(readRecordRequest(request({ eventID: '20001', formID: 101, userID: '11' }))).toEqual({
    eventId: 20_001,
    formId: 101,
    userId: 11,
  })
  // The ids may come as texts, but "x" becomes NaN, and one bad id drops the whole request.
  for (const text of [
    '',
    'null',
    request(null),
    request({ eventID: 'x', formID: 1, userID: 1 }),
    request({}, 'other'),
  ]) {
    expect(readRecordRequest(text)).toBeUndefined()
  }
})
