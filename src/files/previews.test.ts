/*
 * Follows files through a `Previews` object, from the download to the viewer and to their removal,
 * with doubles in place of the device. Closing has to clear what was fetched and to hold back what
 * is still loading.
 */
import { openedFiles, servedFiles, storedFiles, transfer } from '@/platform/transfer/double'

import { Previews } from './previews'

const letter = { id: '7', fileName: 'letter.pdf', fileUrl: 'https://demo.example.com/file?id=7' }

beforeEach(() => {
  openedFiles.length = 0
  storedFiles.clear()
})

test('a file is fetched once for an open form, after a failure again, and is gone with the form', async () => {
  const download = jest.spyOn(transfer, 'download')
  const previews = new Previews('form1')
  await expect(previews.show(letter)).rejects.toMatchObject({ type: 'NotOkayResponse', status: 404 })

  servedFiles.set(letter.fileUrl, 'the letter')
  servedFiles.set('https://demo.example.com/file?id=8', 'another one')
  await previews.show(letter)
  await previews.show(letter)
  await previews.show({ ...letter, id: '8', fileUrl: 'https://demo.example.com/file?id=8' })
  // One failed attempt, one download that serves both showings of the letter, and one for the
  // other id.
  expect(download).toHaveBeenCalledTimes(3)
  expect(openedFiles.map((path) => storedFiles.get(path))).toEqual(['the letter', 'the letter', 'another one'])

  await previews.close()
  expect(storedFiles.size).toBe(0)
})

test('what arrives after the form was left is neither shown nor kept', async () => {
  servedFiles.set(letter.fileUrl, 'the letter')
  const previews = new Previews('form2')
  // Not awaited yet, so that `close` is called while the download is still under way.
  const shown = previews.show(letter)
  await previews.close()
  await shown
  expect([storedFiles.size, openedFiles]).toEqual([0, []])
})
