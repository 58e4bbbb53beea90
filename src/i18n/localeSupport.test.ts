/*
 * Checks plural rules, locales and display names as callers reach them, through `Intl` and
 * `displayNames`, in several languages.
 */
import { displayNames } from './displayNames'
import { installLocaleSupport } from './localeSupport'

const names = (language: string) => ['AT', 'PL'].map((country) => displayNames(language, 'region').of(country))

// A second call finds the names already in `Intl` and so replaces nothing.
test('an engine without plural rules and names gets them', () => {
  // The tests' setup has done it before.
  installLocaleSupport()
  expect(['en', 'en-AU'].map((tag) => new Intl.PluralRules(tag).select(1))).toEqual(['one', 'one'])
  expect(new Intl.Locale('de-AT').region).toBe('AT')
  expect(names('en')).toEqual(['Austria', 'Poland'])
  expect(names('de')).toEqual(['Österreich', 'Polen'])
  // The spelling of Portugal; Brazil writes "Polônia".
  expect(names('pt')).toEqual(['Áustria', 'Polónia'])
  // The catalogue's code has an underscore, which `Intl` doesn't accept in a tag, so
  // `displayNames` turns it into "zh-CN" first.
  expect(names('zh_CN')).toEqual(['奥地利', '波兰'])
  expect(displayNames('de', 'dateTimeField').of('hour')).toBe('Stunde')
})
