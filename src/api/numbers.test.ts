/*
 * Checks that numbers sent as text reach the caller as numbers, by passing each sample body
 * through a whole request on a connection of its own. Conversion goes by member name: id '7'
 * becomes 7, but username '12' stays text.
 */
import { answerRequests } from '@/platform/http/double'

import { Connection } from './connection'
import { askOn, performKelvoraRequest } from './request'

/** By what the server sends, what the app works with. */
const ANSWERS: [string, object, object][] = [
  [
    'a sign-in',
    { user: { id: '7', username: '12', favoriteEvents: ['4', '2'] }, restrictionPolicyIds: ['3'], applicationId: '1' },
    { user: { id: 7, username: '12', favoriteEvents: [4, 2] }, restrictionPolicyIds: [3], applicationId: 1 },
  ],
  ['a list of forms', [{ id: '101', name: '5' }], [{ id: 101, name: '5' }]],
  [
    'terms to accept',
    [{ type: 'termsdocumentloginaction', value: { documentId: '2' } }],
    [{ type: 'termsdocumentloginaction', value: { documentId: 2 } }],
  ],
  [
    'a site',
    { buildNumber: '2024.20', timezoneOffset: '-3600000' },
    { buildNumber: '2024.20', timezoneOffset: -3600000 },
  ],
  [
    'a record of a database, with a column of that name',
    { id: '9', ownerId: '90071992547409930', rows: { 0: { id: '007' } }, uuid: '12' },
    { id: 9, ownerId: '90071992547409930', rows: { 0: { id: '007' } }, uuid: '12' },
  ],
  [
    'groups',
    { groups: [{ id: '5', athletes: ['11'] }], athletes: [{ id: '' }] },
    { groups: [{ id: 5, athletes: [11] }], athletes: [{ id: '' }] },
  ],
]

// Two kinds of id have to stay text: '90071992547409930', which is beyond the largest safe
// integer, 9007199254740991, and '007' inside rows, whose names are given by people and which is
// therefore not entered.
test.each(ANSWERS)('%s has its ids as numbers, however the server writes them', async (_, body, expected) => {
  answerRequests(async () => ({ body }))
  const site = new Connection()
  site.setServer('demo.example.com')
  site.setSite('northside')
  site.setAppId('app')
  expect(await askOn(site, () => performKelvoraRequest(null, 'GET', '/x'))).toEqual(expected)
})
