/*
 * Checks how paths turn into encoded addresses: plain ones, encoded ones, those of pickers, and
 * ones kept from an earlier app folder.
 */
import { addressOf, files } from './localFiles'

// `localFiles` reads these folders while it loads, so they must be there before the import.
jest.mock('expo-file-system', () => {
  const home = 'file:///var/mobile/Containers/Data/Application/NEW'
  return { Paths: { document: { uri: `${home}/Documents/` }, cache: { uri: `${home}/Library/Caches/` } } }
})

// "100% a.pdf" is no valid encoding, so decoding leaves it alone and it is encoded once, while
// "a%20b.pdf" is decoded first and not encoded twice.
it.each([
  ['/cache/form 1/Results #2 100%.pdf', 'file:///cache/form%201/Results%20%232%20100%25.pdf'],
  ['file:///cache/a%20b.pdf', 'file:///cache/a%20b.pdf'],
  ['file:///cache/100% a.pdf', 'file:///cache/100%25%20a.pdf'],
  ['content://media/picker/17', 'content://media/picker/17'],
  [
    '/var/mobile/Containers/Data/Application/OLD/Library/Caches/cache/offline-entries/a.jpg',
    'file:///var/mobile/Containers/Data/Application/NEW/Library/Caches/cache/offline-entries/a.jpg',
  ],
])('finds %s', (path, address) => {
  expect(addressOf(path)).toBe(address)
})

it('names its folders so that a path can be put together', () => {
  expect(files.cacheFolder).toBe('/var/mobile/Containers/Data/Application/NEW/Library/Caches')
})
