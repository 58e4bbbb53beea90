import { installLocaleSupport } from './localeSupport'

test('an engine without plural rules gets them, one that has them keeps its own', () => {
  const { PluralRules } = Intl
  installLocaleSupport()
  expect(Intl.PluralRules).toBe(PluralRules)

  Reflect.deleteProperty(Intl, 'Locale')
  Reflect.deleteProperty(Intl, 'PluralRules')
  Reflect.deleteProperty(Intl, 'DisplayNames')
  installLocaleSupport()
  installLocaleSupport()
  expect(['en', 'en-AU'].map((tag) => new Intl.PluralRules(tag).select(1))).toEqual(['one', 'one'])
  expect(new Intl.Locale('de-AT').region).toBe('AT')
  expect(new Intl.DisplayNames('en', { type: 'region' }).of('AT')).toBe('Austria')
})
