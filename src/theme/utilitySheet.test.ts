/*
 * Pins down what class strings turn into under a theme: sizes in points, the extra classes of wide
 * windows, the refusal of unknown ones, and the colours a theme may change. The sheets come from
 * getUtilityStyleSheet, which hands out one shared sheet for the default theme, so some checks
 * compare identity and not just content.
 */
import { AppConfig } from '@/config'

import { getThemeSize, getUtilityStyleSheet } from './utilitySheet'

const { DEFAULT_THEME } = AppConfig

test('one step of spacing is 4 points, and wide windows also take the "md:" classes', () => {
  const { narrow, wide } = getUtilityStyleSheet(DEFAULT_THEME)
  const classes = 'w-56 h-28 md:text-lg text-base leading-6'
  expect(narrow(classes)).toEqual({ width: 224, height: 112, fontSize: 16, lineHeight: 24 })
  expect(wide(classes)).toEqual({ width: 224, height: 112, fontSize: 18, lineHeight: 24 })
  // A class string is worked out once, so the second call has to give the very same frozen object.
  expect(narrow(classes)).toBe(narrow(classes))
})

// The prefix is taken off before the check, so a slip behind "md:" is refused in a narrow window
// too.
test.each(['text-bas', 'p-4 md:text-grey-500'])('"%s" holds a slip and is refused', (classes) => {
  expect(() => getUtilityStyleSheet(DEFAULT_THEME).narrow(classes)).toThrow('There is no style class')
})

test('a theme changes the colours of its own palettes only', () => {
  const site = getUtilityStyleSheet({ ...DEFAULT_THEME, brand: '#FFBE00' })
  const { narrow } = getUtilityStyleSheet(DEFAULT_THEME)
  expect(site.narrow('bg-brand-500')).toEqual({ backgroundColor: '#C48500' })
  expect(site.narrow('bg-accent-900/80 text-danger-500')).toEqual(narrow('bg-accent-900/80 text-danger-500'))
})

test('a text that is no colour leaves the default colours', () => {
  jest.spyOn(console, 'warn').mockImplementation()
  // The palette's failure is caught and logged, and the shared default sheet itself comes back.
  expect(getUtilityStyleSheet({ ...DEFAULT_THEME, brand: 'nonsense' })).toBe(getUtilityStyleSheet(DEFAULT_THEME))
  expect(console.warn).toHaveBeenCalledTimes(1)
})

// The last three give 0 for two reasons: "ml-" and "md:text-" are no keys of the size table, and
// the width of "w-full" is no number.
test.each([
  ['w-5', 20],
  ['p-4', 16],
  ['my-2', 8],
  ['text-2xl', 24],
  ['leading-6', 24],
  ['ml-2', 0],
  ['md:text-lg', 0],
  ['w-full', 0],
])('the size of "%s" is %d', (className, size) => {
  expect(getThemeSize(className)).toBe(size)
})
