/*
 * Runs a kiosk on a fake clock against a doubled server and checks how many entries of each
 * expected form are counted for every athlete of the group. A test sets rules, makes the squad the
 * current group or asks for a count, lets it finish and compares expectedEntriesData with what
 * counted() builds. Setting the group starts a count by itself, while setting rules doesn't, so
 * the rules come first. Clock, sent requests and server answer are shared and begin anew before
 * each test.
 */
import { runInAction } from 'mobx'

import type { GroupAthlete } from '@/api'
import type { FormSummary } from '@/forms/engine'
import { answerRequests, sentRequests } from '@/platform/http/double'
import { changeAppState } from '@/platform/lifecycle/double'
import type { ExpectedEntryRule, OfflineQueueEntry } from '@/storage'
import { waitingEntry } from '@/storage/entryForTests'

import { startKiosk } from './kioskForTests'

const athlete = (id: number): GroupAthlete => ({
  avatarUrl: '',
  firstName: '',
  id,
  lastName: '',
  middleNames: '',
  username: '',
})
const squad = [athlete(11), athlete(12)]

const form = (id: number): FormSummary => ({ displayName: '', favoriteName: '', id, name: '', translatedCategory: '' })
const daily = (formId: number): ExpectedEntryRule => ({ formId, frequency: 'day', quantity: 1 })

/**
 * One event for each id given, so a repeated id is a further entry, and no ids mean an empty
 * answer. Every request gets the same events, whatever form it asks for.
 */
const serveEntriesOf = (...userIds: unknown[]) =>
  answerRequests(() => ({ body: userIds.map((userId) => ({ type: 'event', value: { userId } })) }))

/**
 * Counts go by position in the squad: counted(1, 0, 1) is form 1 with none for athlete 11 and one
 * for athlete 12.
 */
const counted = (formId: number, ...counts: number[]) => ({
  formId,
  users: counts.map((completed, index) => ({ id: squad[index]?.id, completed })),
})

const waiting = (formId: number, userId: number, created: number): OfflineQueueEntry => ({
  ...waitingEntry,
  created,
  data: JSON.stringify({ userId }),
  formId,
  id: created,
})

/**
 * Advancing by nothing lets pending promises finish without reaching the five-minute interval that
 * counts again.
 */
const settled = () => jest.advanceTimersByTimeAsync(0)

beforeEach(() => {
  // Months start at 0, so this is 20 January 2027, ten in the morning.
  jest.useFakeTimers({ now: new Date(2027, 0, 20, 10) })
  // Emptied in place, because the double keeps adding to this same array.
  sentRequests.length = 0
  serveEntriesOf()
})

test('each athlete’s entries of the day, the week and the month are counted', async () => {
  const rules: ExpectedEntryRule[] = (['day', 'week', 'month'] as const).map((frequency, index) => ({
    formId: index + 1,
    frequency,
    quantity: 1,
  }))
  // An id counts as text and as a number, which makes 2 for athlete 11. Nobody in the squad is 99,
  // so that event is left out.
  serveEntriesOf('11', 11, 99)
  const { groups, kiosk, settings, stop } = startKiosk({
    forms: { allEventForms: rules.map(({ formId }) => form(formId)) },
  })
  // Form 9 isn't among the event forms, so its rule is removed from the settings before anything
  // is counted.
  settings.setSetting('kioskExpectedEntryRules', [daily(9), ...rules])
  runInAction(() => Object.assign(groups, { athletesInCurrentGroup: squad }))
  await settled()

  expect(kiosk.expectedEntriesData).toEqual(rules.map(({ formId }) => counted(formId, 2, 0)))
  expect(settings.settings.account.kioskExpectedEntryRules).toEqual(rules)
  const asked = sentRequests.map(({ body }) => body)
  // The range ends a quarter of an hour after now: 10:15 at 10:00.
  const end = new Date(2027, 0, 20, 10, 15).getTime()
  // Each range starts at midnight: today, seven days back, and on the same day of the month
  // before.
  const starts = [new Date(2027, 0, 20), new Date(2027, 0, 13), new Date(2026, 11, 20)]
  expect(asked).toEqual(
    starts.map((start, index) => ({ end, formId: index + 1, start: start.getTime(), userIds: [11, 12] })),
  )
  stop()
})

test('what somebody enters while everybody is counted is counted, too', async () => {
  const { groups, kiosk, settings, stop } = startKiosk()
  settings.setSetting('kioskExpectedEntryRules', [daily(1)])
  runInAction(() => Object.assign(groups, { athletesInCurrentGroup: squad }))
  await settled()
  expect(kiosk.expectedEntriesData).toEqual([counted(1, 0, 0)])

  // Keeps the count of everybody waiting for its answer until the single count is done.
  const { promise: early, resolve: answerEarly } = Promise.withResolvers<object>()
  answerRequests(() => early)
  void kiosk.fetchExpectedEntries()
  serveEntriesOf(12)
  // Puts in 1 for athlete 12 and then, as a count is still under way, starts a new one in its
  // place.
  await kiosk.fetchExpectedEntriesOfUserForForm(12, 1)
  // The late answer lacks the new entry. Its count is no longer the one under way, so it is
  // dropped instead of setting athlete 12 back to 0.
  answerEarly({ body: [] })
  await settled()
  expect(kiosk.expectedEntriesData).toEqual([counted(1, 0, 1)])
  stop()
})

test('yesterday’s entries go with the day, also when nobody can say what there is today', async () => {
  serveEntriesOf(11)
  const { groups, kiosk, settings, stop } = startKiosk()
  settings.setSetting('kioskExpectedEntryRules', [daily(1)])
  runInAction(() => Object.assign(groups, { athletesInCurrentGroup: squad }))
  await settled()
  expect(kiosk.expectedEntriesData).toEqual([counted(1, 1, 0)])

  changeAppState('background')
  // Moves the clock to the next day without running the interval, so it is the return to the
  // foreground that counts again.
  jest.setSystemTime(new Date(2027, 0, 21, 8))
  answerRequests(() => ({ status: 503 }))
  changeAppState('active')
  await settled()
  // The old counts are cleared before the server is asked, so its failure leaves null and not
  // yesterday's 1.
  expect(kiosk.expectedEntriesData).toBeNull()
  stop()
})

test('without a connection the entries that wait on the device are counted', async () => {
  const now = Date.now()
  // Only the first counts for the daily rule of form 1: the second was made at 23:00 yesterday,
  // and the third belongs to form 2.
  const queue = [waiting(1, 12, now), waiting(1, 11, now - 11 * 3_600_000), waiting(2, 11, now)]
  const { kiosk, settings, stop } = startKiosk({
    groups: { athletesInCurrentGroup: squad },
    offline: { isOfflineMode: true },
    queue: { unsent: queue },
  })
  settings.setSetting('kioskExpectedEntryRules', [daily(1)])
  await kiosk.fetchExpectedEntries()
  expect(kiosk.expectedEntriesData).toEqual([counted(1, 0, 1)])
  expect(sentRequests).toEqual([])
  stop()
})

test('what waits here counts beside what the server has, once, also when only the coach can send it', async () => {
  const now = Date.now()
  serveEntriesOf(12)
  // The entry with an error still waits here and is added to the server's none for athlete 11. The
  // one with an eventId isn't added to the server's 1 for athlete 12.
  const { kiosk, settings, stop } = startKiosk({
    groups: { athletesInCurrentGroup: squad },
    queue: {
      unsent: [
        { ...waiting(1, 11, now), error: 'saveError' },
        { ...waiting(1, 12, now + 1), eventId: 7 },
      ],
    },
  })
  settings.setSetting('kioskExpectedEntryRules', [daily(1)])
  await kiosk.fetchExpectedEntries()
  expect(kiosk.expectedEntriesData).toEqual([counted(1, 1, 1)])
  stop()
})

test('what the server had counted stays when the connection goes, until the day is over', async () => {
  const { groups, kiosk, offline, queue, settings, stop } = startKiosk()
  const setOnline = (isOnline: boolean) => runInAction(() => Object.assign(offline, { isOfflineMode: !isOnline }))
  settings.setSetting('kioskExpectedEntryRules', [daily(1)])
  serveEntriesOf(11, 11)
  runInAction(() => Object.assign(groups, { athletesInCurrentGroup: squad }))
  await settled()
  setOnline(false)
  runInAction(() => Object.assign(queue, { unsent: [waiting(1, 11, Date.now()), waiting(1, 12, Date.now())] }))
  await kiosk.fetchExpectedEntries()
  // The server's last counts, 2 and 0, plus one waiting entry each.
  expect(kiosk.expectedEntriesData).toEqual([counted(1, 3, 1)])

  setOnline(true)
  serveEntriesOf(11, 11, 11, 12, 12)
  // With no entry left that waits without an error, the kiosk counts again by itself. The server's
  // 3 and 2 then stand alone, so nothing is counted twice.
  runInAction(() => Object.assign(queue, { unsent: [] }))
  await settled()
  expect(kiosk.expectedEntriesData).toEqual([counted(1, 3, 2)])

  setOnline(false)
  jest.setSystemTime(new Date(2027, 0, 21, 8))
  await kiosk.fetchExpectedEntries()
  // Yesterday's server counts no longer apply and nothing waits, so a count without a connection
  // gives zeros, not null.
  expect(kiosk.expectedEntriesData).toEqual([counted(1, 0, 0)])
  stop()
})

test('when the site’s clock changes, the entries are counted anew by it', async () => {
  const { accounts, groups, settings, stop } = startKiosk()
  settings.setSetting('kioskExpectedEntryRules', [daily(1)])
  runInAction(() => Object.assign(groups, { athletesInCurrentGroup: squad }))
  await settled()
  runInAction(() =>
    Object.assign(accounts, { currentAccount: { ...accounts.currentAccount, timezoneOffset: 3_600_000 } }),
  )
  await settled()
  // An offset of 3,600,000 milliseconds is one hour, so the second request ends at 11:15 instead
  // of 10:15.
  expect(sentRequests.map(({ body }) => Object(body).end)).toEqual(
    [10, 11].map((hour) => new Date(2027, 0, 20, hour, 15).getTime()),
  )
  stop()
})
