/*
 * Checks, through real service calls on a doubled transport, that a null among records is dropped
 * while a null with a meaning stays. Each row gives the body that the server sends and what the
 * caller should receive. The last test covers presentRecords, for an answer in which no record is
 * left.
 */
import { answerRequests } from '@/platform/http/double'

import { kelvoraAPI } from './connection'
import { presentRecords } from './lostRecords'
import { IEventService, IMembershipService, IPerformanceStandardService, IReportService } from './services'

beforeEach(() => {
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('app')
})

const limit = { upperLimit: '5', result: '#60D272' }
const earlier = { 0: { Load: '5', Note: null } }

/**
 * Numbered records keep their keys: without 0, the limit still stands under 1. In indexToName no
 * value is a record, so the null stays and 'Load' remains column 2. The answer of saveAll keeps
 * its null too, unlike the list of athletes, because the place tells which entry it belongs to.
 */
const ANSWERS: [string, ask: (...args: never[]) => Promise<unknown>, body: object, expected: object][] = [
  ["a group's people", IMembershipService.getGroupMembers, { athletes: [null, { id: 7 }] }, { athletes: [{ id: 7 }] }],
  [
    "a standard's limits, as a list or numbered",
    IPerformanceStandardService.get,
    { objects: [{ rules: { Load: { list: [limit, null], numbered: { 0: null, 1: limit } } } }, null] },
    { objects: [{ rules: { Load: { list: [limit], numbered: { 1: limit } } } }] },
  ],
  [
    'earlier entries, but not their empty cells',
    IEventService.findMostRecentDataWithCurrentEvents,
    { 7: { events: { 102: [earlier, null, earlier] } } },
    { 7: { events: { 102: [earlier, earlier] } } },
  ],
  [
    "a report's columns, each in its place",
    IEventService.runReportWithReportSettingsId,
    { value: { indexToName: { 0: 'Date', 1: null, 2: 'Load' }, rows: [], ids: [] } },
    { value: { indexToName: { 0: 'Date', 1: null, 2: 'Load' }, rows: [], ids: [] } },
  ],
  [
    'a saved report and its forms',
    IReportService.findSavedReport,
    { formIDToFieldName: { 101: null }, properties: {} },
    { formIDToFieldName: { 101: null }, properties: {} },
  ],
  ['no answer to one of several saved entries', IEventService.saveAll, [null, { id: 51 }], [null, { id: 51 }]],
]

test.each(ANSWERS)('one lost record takes no others away: %s', async (_, ask, body, expected) => {
  answerRequests(() => ({ body }))
  expect(await ask()).toEqual(expected)
})

// With no record beside it, the null under 7 doesn't show that the ids stood for records, so the
// reader has to drop it.
test('an answer whose only record is lost has none', () => {
  expect(presentRecords({ 7: null })).toEqual([])
})
