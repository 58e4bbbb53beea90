/*
 * Pins the exact marker for each replaced character, and that turning the markers back gives the
 * original name.
 */
import { escapedName, unescapedName } from './escapedName'

test("a field's key holds nothing that a path gives a meaning", () => {
  const name = 'Max. load [kg] (left) {a.b}'
  expect(escapedName(name)).toBe(
    'Max|!dot!| load |!left!|kg|!right!| |!lbrack!|left|!rbrack!| |!lcurl!|a|!dot!|b|!rcurl!|',
  )
  expect(unescapedName(escapedName(name))).toBe(name)
})
