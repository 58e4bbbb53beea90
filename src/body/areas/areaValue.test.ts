import { createI18n } from '@/i18n'

import { areaOf, parseBodyDiagramValue, parseValueToString, toggleArea } from './areaValue'
import { ComplexOptions, SimpleOptions } from './codes'
import { nameOf } from './nameOf'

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
  const codes = [...new Set([...SimpleOptions, ...ComplexOptions])]
  const stored = parseValueToString(codes.reduce(toggleArea, parseBodyDiagramValue('')))
  expect(stored).toContain('~~Right Hip and Groin~~')
  expect(parseBodyDiagramValue(stored).map(({ code }) => code)).toEqual(codes)
})

test.each([
  ['en', 'LEFT_CHEST_SHOULDER', 'Left Chest / Shoulder'],
  ['zh_CN', 'LEFT_CHEST_SHOULDER', '左胸/肩 (正面)'],
  ['zh_CN', 'LEFT_THORACIC_SHOULDER', '左胸/肩 (背面)'],
])('in %s, %s is called "%s"', (language, code, name) => {
  expect(nameOf(areaOf(code), createI18n(language).t)).toBe(name)
})
