/*
 * Checks the letter size for a room 200 wide, with letters half as wide as high.
 */
import { device } from '@/platform/device/double'

import { fittingSize } from './fittingSize'

afterEach(() => {
  device.fontScale = 1
})

/** What the text measures on the screen. */
const shownSize = (text: string, fontScale: number, wraps = false) => {
  device.fontScale = fontScale
  return fontScale * fittingSize(text, { least: 14, letterWidth: 0.5, most: 18, width: 200, wraps })
}

// "Customize homepage" has 18 letters, 9 times the height: 200 / 9 gives 22 on the screen. The
// longest text would get 8, so `least` holds it at 14.
test.each([
  ['Home', 1, 18],
  ['Home', 2, 36],
  ['Customize homepage', 2, 22],
  ['Everything that was entered in the last four weeks', 2, 14],
])('"%s" with texts of %d times their size is %d points high in one line', (text, fontScale, size) => {
  expect(shownSize(text, fontScale)).toBe(size)
})

test('a text that may wrap stays large, unless a word would be broken', () => {
  expect(shownSize('Everything that was entered in the last four weeks', 2, true)).toBe(28)
  // The first word has 23 letters: 200 / 11.5 gives 17.
  expect(shownSize('Trainingsvorbereitungen der letzten vier Wochen', 2, true)).toBe(17)
})
