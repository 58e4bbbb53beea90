/*
 * Checks what `Fetched` keeps when requests overlap, fail or are dropped. Promises that are
 * settled by hand let an older request end after a newer one.
 */
import { Fetched } from './Fetched'

test('only the newest request counts, also where an older one fails later, and nobody asks twice for the same', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const list = new Fetched<string>('[TEST]')
  const late = Promise.withResolvers<string>()
  const older = list.fetch(() => late.promise)
  const newer = list.fetch(async () => 'newer')
  // The newer request is still running, so this gets its promise and the callback isn't called.
  const joined = list.fetchOnce(async () => 'needless')
  // By now the older request isn't the running one, so its failure isn't kept and it gives null
  // like the others.
  late.reject(new Error('503'))
  expect(await Promise.all([older, newer, joined])).toEqual([null, null, null])
  expect(list).toMatchObject({ failure: null, isRunning: false, value: 'newer' })

  const failure = await list.fetchOnce(() => Promise.reject(new Error('503')))
  expect(failure).toEqual(new Error('503'))
  expect(list).toMatchObject({ failure, value: 'newer' })
  const again = list.fetch(async () => 'newest')
  expect(list).toMatchObject({ failure: null, isRunning: true, value: 'newer' })
  // This lets go of the running request, so 'newest' arrives but isn't taken.
  list.clear()
  await again
  expect(list).toMatchObject({ isRunning: false, value: null })
})

test('what somebody reads is renewed without their noticing, unless there is something new', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const list = new Fetched<readonly string[]>('[TEST]')
  await list.renew(async () => ['Ann'])
  const shown = list.value
  await list.renew(async () => ['Ann'])
  const renewed = list.renew(() => Promise.reject(new Error('503')))
  expect(list.isRunning).toBe(false)
  await renewed
  expect(list.failure).toBeNull()
  // `toBe` asks for the very same array: an equal answer in a new array must not replace it.
  expect(list.value).toBe(shown)

  const late = Promise.withResolvers<readonly string[]>()
  const older = list.renew(() => late.promise)
  await list.fetch(async () => ['Ann', 'Ben'])
  // The value has changed since this renewal began, so its empty list is dropped although it comes
  // last.
  late.resolve([])
  await older
  expect(list.value).toEqual(['Ann', 'Ben'])
})
