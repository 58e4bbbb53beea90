/*
 * Checks that setTheme throws when either of its two colours is empty, and does so before it
 * replaces the theme.
 */
import { AppConfig } from '@/config'

import { ThemeStore } from './ThemeStore'

test.each([
  { background: '', brand: '#FFBE00' },
  { background: '#400022', brand: '' },
])('an incomplete theme is refused and the current one stays', (theme) => {
  const store = new ThemeStore()
  expect(() => store.setTheme(theme)).toThrow('Tried to apply an incomplete theme.')
  expect(store.theme).toEqual(AppConfig.DEFAULT_THEME)
})
