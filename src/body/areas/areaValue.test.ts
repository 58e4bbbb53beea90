import { parseBodyDiagramValue, parseValueToString, toggleArea } from './areaValue'
import { ComplexOptions, SimpleOptions } from './codes'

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
