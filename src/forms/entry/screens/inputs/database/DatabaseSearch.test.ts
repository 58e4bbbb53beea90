import { DatabaseSearch } from './DatabaseSearch'
import type { Suggestion } from './databaseValue'

const schema = { id: 1, name: 'Venues' }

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

const settled = () => new Promise((resolve) => setTimeout(resolve))

test('an older answer never replaces a newer one, and short texts search for nothing', async () => {
  const { asked, search } = openSearch()
  await search.start()
  search.search('ha')
  search.search('har')
  expect(asked.map(({ query, limit }) => [query, limit])).toEqual([
    ['', 20],
    ['har', 1000],
  ])
  asked[1]?.answer([{ id: 2, displayString: 'Harbour Baths' }])
  await settled()
  asked[0]?.answer([{ id: 1, displayString: 'Alpine Hall' }])
  await settled()
  expect(search.suggestions).toEqual([{ id: 2, displayString: 'Harbour Baths' }])
  expect(search.isLoading).toBe(false)
})

test('a search that failed can be repeated', async () => {
  const { asked, search } = openSearch()
  await search.start()
  asked[0]?.fail()
  await settled()
  expect(search.hasFailed).toBe(true)
  await search.start()
  asked[1]?.answer([{ id: 1, displayString: 'Alpine Hall' }])
  await settled()
  expect(search).toMatchObject({ hasFailed: false, suggestions: [{ id: 1 }] })
})
