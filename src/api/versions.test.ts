/*
 * Pins how compareVersion orders numeric parts, unequal lengths, unreadable parts and values that
 * aren't texts.
 */
import { compareVersion } from './versions'

test.each([
  ['2023.10', '2023.5', 1],
  ['6.13', '6.13.0', -1],
  ['6.13.0', '6.13', 1],
  ['6.x', '6.1', 0],
  ['2024.15.1', '2024.15.1', 0],
  [undefined, '6.13', false],
  ['6.13', 6.13, false],
])('%s against %s', (a, b, order) => {
  expect(compareVersion(a, b)).toBe(order)
})
