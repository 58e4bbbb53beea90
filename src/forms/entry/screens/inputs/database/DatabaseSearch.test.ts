/*
 * Drives `DatabaseSearch` with sources whose answers the tests control, to check which requests it
 * sends and which answers it keeps. The first tests use `openSearch`, where each request waits
 * until the test answers or fails it; the last one joins a kept copy and a failing server through
 * `eitherSource`.
 */
import { DatabaseSearch } from './DatabaseSearch'
import { eitherSource, keptDatabase } from './DatabaseSource'
import type { Suggestion } from './databaseValue'

const schema = { id: 1, name: 'Venues' }

/**
 * Each call of `suggest` is put into `asked` in order, with the functions that settle it. The
 * schema arrives by itself, so `start` resolves while its first request for suggestions is still
 * open.
 */
function openSearch() {
  const asked: { query: string; limit: number; answer: (found: Suggestion[]) => void; fail: () => void }[] = []
  const search = new DatabaseSearch({
    findRecord: () => Promise.resolve(null),
    getSchema: () => Promise.resolve(schema),
    suggest: (query, limit) =>
      new Promise((answer, reject) => void asked.push({ query, limit, answer, fail: () => reject(new Error('503')) })),
  })
  return { asked, search }
}

const noConnection = () => Promise.reject(new Error('No connection'))

/**
 * A timer fires after the waiting promise callbacks have run, so the search has taken in an answer
 * by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

test('an older answer never replaces a newer one, and short texts search for nothing', async () => {
  const { asked, search } = openSearch()
  await search.start()
  // Two Latin letters count as an empty query, which is what `start` already asked for, so only
  // 'har' sends a second request.
  search.search('ha')
  search.search('har')
  expect(asked.map(({ query, limit }) => [query, limit])).toEqual([
    ['', 20],
    ['har', 1000],
  ])
  asked[1]?.answer([{ id: 2, displayString: 'Harbour Baths' }])
  await settled()
  // The first request is answered last, and its record must not replace the newer one.
  asked[0]?.answer([{ id: 1, displayString: 'Alpine Hall' }])
  await settled()
  expect(search.suggestions).toEqual([{ id: 2, displayString: 'Harbour Baths' }])
  expect(search.isLoading).toBe(false)
})

test('names of two signs are found', async () => {
  const { asked, search } = openSearch()
  await search.start()
  for (const name of ['東京', '深蹲', '수영']) search.search(name)
  expect(asked.map(({ query }) => query)).toEqual(['', '東京', '深蹲', '수영'])
})

test('a search that failed can be repeated', async () => {
  const { asked, search } = openSearch()
  await search.start()
  asked[0]?.fail()
  await settled()
  expect(search.hasFailed).toBe(true)
  // The query hasn't changed, so `search` with the same text would send nothing; `start` sends it
  // again.
  await search.start()
  asked[1]?.answer([{ id: 1, displayString: 'Alpine Hall' }])
  await settled()
  expect(search).toMatchObject({ hasFailed: false, suggestions: [{ id: 1 }] })
})

test('a database is still searched when the connection goes, and what the device lacks is no empty record', async () => {
  const server = { findRecord: noConnection, getSchema: () => Promise.resolve(schema), suggest: noConnection }
  const venue = { id: 2, displayString: 'Harbour Baths' }
  const record = { id: 2, rows: { 0: { City: 'Northport' } } }
  const kept = keptDatabase(1, {
    getDatabaseById: () => ({
      id: 1,
      name: 'Venues',
      formsInUse: [],
      records: [],
      schema: JSON.stringify(schema),
      suggestions: [{ value: venue }],
    }),
    getDatabaseRecordById: (_, id) => (id === 2 ? record : undefined),
  })
  let isOffline = false
  const source = eitherSource(kept, server, () => isOffline)
  const search = new DatabaseSearch(source)
  await search.start()
  await settled()
  // The schema did arrive here; the failed suggestions alone are enough.
  expect(search.hasFailed).toBe(true)
  // The source reads this variable on each request, so the same search now turns to the kept copy.
  isOffline = true
  await search.start()
  await settled()
  expect(search).toMatchObject({ hasFailed: false, suggestions: [venue] })
  await expect(source.findRecord(2)).resolves.toBe(record)
  // The copy rejects for a record it lacks, where null would pass for an answer.
  await expect(source.findRecord(3)).rejects.toMatchObject({ type: 'NetworkException' })
})
