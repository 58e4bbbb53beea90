/*
 * Checks how picked names become storable ones, and what an extension says of icon and label.
 */
import { getFileIcon, isImageFile, safeFileName, truncateFileName } from './fileNames'

// Each "ö" takes two bytes, so 98 of them and ".pdf" fill the 200 bytes exactly.
test.each([
  ['Knee 1|2 (left).jpg', 'Knee 1_2 (left).jpg'],
  ['../../accounts', '_.._accounts'],
  ['C:\\scans\\letter?.pdf', 'C__scans_letter_.pdf'],
  [' .\n. ', '_'],
  ['..', 'file'],
  [`${'ö'.repeat(200)}.pdf`, `${'ö'.repeat(98)}.pdf`],
])('the file "%s" is called "%s" from then on', (picked, name) => {
  expect(safeFileName(picked)).toBe(name)
  // `placeForCopy` cleans whatever name it gets, so a clean one must come through unchanged.
  expect(safeFileName(name)).toBe(name)
})

test('names tell what kind of file it is', () => {
  expect(['JPG', 'photo.jpeg', 'heic'].map(isImageFile)).toEqual([true, true, false])
  expect(['docx', 'XLSM', 'txt', undefined].map(getFileIcon)).toEqual(['file-word', 'file-excel', 'file', 'file'])
  expect(truncateFileName('x'.repeat(23), 'pdf')).toBe(`${'x'.repeat(23)}.pdf`)
  expect(truncateFileName('x'.repeat(24), 'pdf')).toBe(`${'x'.repeat(23)}...pdf`)
})
