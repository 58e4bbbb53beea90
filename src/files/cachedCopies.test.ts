/*
 * Checks how picked files become copies and how an entry's text leads back to them. cacheFile
 * gives a path, filePair joins it to an id, and readFilePairs and getFileInfo take the text apart
 * again. The transfer double keeps files in a map, so the tests can see what is left on the
 * device.
 */
import { device } from '@/platform/device/double'
import { files, storedFiles } from '@/platform/transfer/double'

import { cacheFile, deleteFile } from './cachedCopies'
import { filePair, getFileInfo, readFilePairs } from './fileValue'

beforeEach(() => storedFiles.clear())

test('two photos of one name stay two, and an entry finds each of them again', async () => {
  storedFiles.set('/picker/1', 'the left knee').set('/picker/2', 'the right knee')
  // The bar in the name also separates ids from paths, so it becomes an underscore. One source is
  // a file URL, the other a plain path.
  const left = await cacheFile({ fileName: 'image 1|2.my.jpg', fileUrl: 'file:///picker/1' })
  const right = await cacheFile({ fileName: 'image 1|2.my.jpg', fileUrl: '/picker/2' })

  // Gives id, path, id, path in one text, so a bar within a path would shift all that follows.
  const value = [filePair(17, left ?? ''), filePair(18, right ?? '')].join('|')
  const [first, second] = readFilePairs(value).map(getFileInfo)
  expect(first).toEqual({
    id: '17',
    fileFullName: 'image 1_2.my.jpg',
    fileExt: 'jpg',
    fileType: 'image/jpeg',
    fileNameTruncated: 'image 1_2.my.jpg',
    isLocal: true,
    filePath: left,
  })
  expect(storedFiles.get(second?.filePath ?? '')).toBe('the right knee')

  await deleteFile(first?.filePath ?? '')
  // Both picked files and the right copy remain; only the left copy is gone.
  expect([...storedFiles.values()]).toEqual(['the left knee', 'the right knee', 'the right knee'])
})

test("a copy that can't be made has no path and leaves nothing behind", async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  // Writes a part before it fails, so the empty map below proves that cacheFile removes the
  // remains.
  jest.spyOn(files, 'copy').mockImplementationOnce(async (_, to) => {
    storedFiles.set(to, 'half of')
    throw new Error('No space left on device')
  })
  expect(await cacheFile({ fileName: 'scan.pdf', fileUrl: '/picker/1' })).toBeUndefined()
  expect(await cacheFile({ fileName: 'scan.pdf', fileUrl: 'https://demo.example.com/gone' })).toBeUndefined()
  expect(storedFiles.size).toBe(0)
})

test("Android's earlier copies are found among the downloads, and nothing else there", () => {
  device.platform = 'android'
  const downloads = '/storage/emulated/0/Download'
  // The last path begins like a copy but leads to another file through its two dots.
  const paths = ['/offline-entries-cache-knee.jpg', '/taxes.pdf', '/offline-entries-cache-x/../taxes.pdf']
  expect(paths.map((path) => getFileInfo(`5|${downloads}${path}`).filePath !== '')).toEqual([true, false, false])
  // The double is shared, so the cases below would otherwise read paths as on Android.
  device.platform = 'ios'
})

// Compares only the fields listed. A path can count as local and still give an empty filePath, as
// in the last two cases.
test.each([
  ['17|report 2.pdf', { id: '17', fileFullName: 'report 2.pdf', fileExt: 'pdf', isLocal: false, filePath: '' }],
  ['17|notes', { fileFullName: 'notes', fileExt: undefined, fileNameTruncated: 'notes' }],
  ['17|a long name for a letter of a doctor.pdf', { fileNameTruncated: 'a long name for a lette...pdf' }],
  // Made on another device, or by somebody who wants to read what is no file of an entry.
  ['17|/elsewhere/offline-entries/scan.png', { fileFullName: 'scan.png', isLocal: true, filePath: '' }],
  ['17|/downloads/../offline-entries/accounts', { isLocal: true, filePath: '' }],
])('reads "%s"', (pair, info) => {
  expect(getFileInfo(pair)).toMatchObject(info)
})
