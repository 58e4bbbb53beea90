/*
 * Tests how the store asks for entries, shifts their times and deals with late, failed and
 * malformed answers. The server call is a spy whose answers each test sets before fetching, while
 * the store itself and its reaction to the sign-out are real.
 */
import { observable, runInAction } from 'mobx'

import { type EntrySummary, IEventService } from '@/api'

import { EventSummaryStore } from './EventSummaryStore'

const HOUR = 3_600_000
const noon = new Date(2027, 5, 1, 12)

/**
 * One time is a text and the other a number, so both forms pass through the conversion.
 */
const summary = (id: number, more: Partial<EntrySummary> = {}): EntrySummary => ({
  id,
  name: 'Wellness',
  formId: 101,
  userId: 11,
  startTime: String(noon.getTime()),
  endTime: noon.getTime() + HOUR,
  eventSummary: 'Fatigue: 3',
  ...more,
})

const ask = jest.spyOn(IEventService, 'findSummariesForUser')

function startStore() {
  // Observable because the store's reaction must notice the sign-out.
  const auth = observable({ isAuthed: true })
  const store = new EventSummaryStore({
    accounts: { currentAccount: { timezoneOffset: HOUR }, learnOffset: () => Promise.resolve(HOUR) },
    auth,
    offline: { whileOnline: (answer) => answer },
    user: { user: { id: 11 } },
  })
  return { auth, store, stop: store.start() }
}

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation())

test("the server is asked for whole days in its own time, and its entries have this device's", async () => {
  ask.mockResolvedValue([summary(1), summary(2, { eventSummary: undefined })])
  const { store } = startStore()
  await store.fetchEventSummary(noon, noon)
  const midnight = new Date(2027, 5, 1).getTime()
  // The day ends at midnight + 24 hours - 1 ms. The offset of one hour moves both ends on, hence
  // 25 hours for the second.
  expect(ask).toHaveBeenCalledWith(11, midnight + HOUR, midnight + 25 * HOUR - 1, 0, -1)
  // Times from the server go the other way, so noon becomes 11:00. The second entry has no summary
  // and is left out.
  expect(store.eventSummary).toMatchObject([{ id: 1, startTime: noon.getTime() - HOUR, endTime: noon.getTime() }])
})

test('only the newest request counts, and none after the sign-out', async () => {
  const { auth, store, stop } = startStore()
  const late = Promise.withResolvers<EntrySummary[]>()
  ask.mockReturnValueOnce(late.promise).mockResolvedValueOnce([summary(2)])
  // Stays unanswered until the second request is done, so the older answer arrives last and must
  // not replace the newer one.
  const first = store.fetchEventSummary(noon, noon)
  await store.fetchEventSummary(noon, new Date(2027, 5, 2))
  late.resolve([summary(1)])
  await first
  expect(store.eventSummary).toMatchObject([{ id: 2 }])

  const answer = Promise.withResolvers<EntrySummary[]>()
  ask.mockReturnValueOnce(answer.promise)
  const last = store.fetchEventSummary(noon, noon)
  // Signing out while the request is under way clears the store, and the answer that follows must
  // not fill it again.
  runInAction(() => (auth.isAuthed = false))
  answer.resolve([summary(3)])
  await last
  expect(store).toMatchObject({ eventSummary: [], isRefreshing: false, period: null })
  stop()
})

test('a list that could not be fetched is not an empty one, and what was there stays', async () => {
  const { store } = startStore()
  // Object() turns the text into a String object and hides its type. It has no `filter`, so
  // reading it as a list throws.
  const maintenancePage: never[] = Object('<html></html>')
  for (const answer of [Promise.reject(new Error('503')), Promise.resolve(maintenancePage)]) {
    ask.mockReturnValueOnce(answer)
    await store.fetchEventSummary(noon, noon)
    expect(store).toMatchObject({ failure: expect.any(Error), isRefreshing: false, period: null })
  }
  ask.mockResolvedValueOnce([summary(1)]).mockRejectedValueOnce(new Error('503'))
  await store.fetchEventSummary(noon, noon)
  const { period } = store
  await store.fetchEventSummary(noon, new Date(2027, 5, 2))
  // The failed request asked for two days, yet the period still covers the one day that the kept
  // entries belong to.
  expect(store).toMatchObject({ eventSummary: [{ id: 1 }], failure: expect.any(Error), isRefreshing: false, period })
})
