/*
 * Checks that stored values survive reading and writing, and that areas get names that tell front
 * from back.
 */
import { createI18n } from '@/i18n'

import { parseBodyDiagramValue, parseValueToString, toggleArea } from './areaValue'
import { ComplexOptions, SimpleOptions } from './codes'
import { nameOf } from './nameOf'

// Writing adds the prefix where it was absent, and a known area that comes twice is kept once.
// "Left  Knee" with two spaces matches no code, so it stays as an unknown name.
test.each([
  ['', '#!MULTI_ROW!#'],
  ['#!MULTI_ROW!#', '#!MULTI_ROW!#'],
  ['Left Knee~~Head Neck~~Left Knee', '#!MULTI_ROW!#Left Knee~~Head Neck'],
  // What another client wrote stays, letter for letter.
  ['#!MULTI_ROW!#Left  Knee~~Tail~~Right Knee', '#!MULTI_ROW!#Left  Knee~~Tail~~Right Knee'],
])('%p is written back as %p', (stored, written) => {
  expect(parseValueToString(parseBodyDiagramValue(stored))).toBe(written)
})

test('every area is read back from its stored name', () => {
  // Toggling a code twice would remove it again, and RIGHT_WRIST, for one, is in both lists.
  const codes = [...new Set([...SimpleOptions, ...ComplexOptions])]
  const stored = parseValueToString(codes.reduce(toggleArea, parseBodyDiagramValue('')))
  expect(stored).toContain('~~Right Hip and Groin~~')
  expect(parseBodyDiagramValue(stored).map(({ code }) => code)).toEqual(codes)
})

// Chinese has one name for both places, so the side is added; the English names differ and stay
// bare.
test.each([
  ['en', 'Left Chest Shoulder', 'Left Chest / Shoulder'],
  ['zh_CN', 'Left Chest Shoulder', '左胸/肩 (正面)'],
  ['zh_CN', 'Left Thoracic Shoulder', '左胸/肩 (背面)'],
])('in %s, %s is called "%s"', (language, stored, name) => {
  const { t } = createI18n(language)
  expect(parseBodyDiagramValue(stored).map((area) => nameOf(area, t))).toEqual([name])
})
