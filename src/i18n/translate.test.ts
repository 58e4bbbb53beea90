import { createI18n } from './I18n'
import { MISSING_TEXT } from './translate'

const texts = {
  en: {
    'list.entry': 'Last entry',
    'list.entry_plural': 'Last {{count}} entries',
    'list.entry.hint': 'Only in English',
    'errors.fields': 'Entries {{-summary}} of {{name}}.',
  },
  de: { 'list.entry': 'Letzter Eintrag', 'list.entry_plural': 'Letzte {{count}} Einträge' },
  fr: { 'list.entry': '{{count}} entrée', 'list.entry_plural': '{{count}} entrées' },
  ja: { 'list.entry': '最後の記録', 'list.entry_plural': '最後の{{count}}件' },
  sv: {},
  zh_CN: { 'list.entry': '最后一条' },
}

/** Made-up keys stand for those of the app. */
const translate = (language: string | undefined, key: string, values?: Record<string, string | number>) => {
  const { t } = createI18n(language, texts)
  return (t as (key: string, values?: Record<string, string | number>) => string)(key, values)
}

test.each([
  ['de', 'list.entry.hint', {}, 'Only in English'],
  ['sv', 'list.entry', {}, 'Last entry'],
  [undefined, 'list.entry', {}, 'Last entry'],
  ['zh', 'list.entry', {}, '最后一条'],
  ['zh', 'list.entry.hint', {}, 'Only in English'],
  ['zh_CN', 'list.entry.hint', {}, 'Only in English'],
  ['en', 'list.entry', { lng: 'de' }, 'Letzter Eintrag'],
  ['en', 'list.entry', { count: 0 }, 'Last 0 entries'],
  ['en', 'list.entry', { count: 1 }, 'Last entry'],
  ['fr', 'list.entry', { count: 0 }, '0 entrée'],
  ['fr', 'list.entry', { count: 2 }, '2 entrées'],
  ['ja', 'list.entry', { count: 3 }, '最後の3件'],
  ['zh', 'list.entry', { count: 3 }, '最后一条'],
])('in %s, %s with %j reads "%s"', (language, key, values, expected) => {
  expect(translate(language, key, values)).toBe(expected)
})

test('values go in as they are, a missing one as nothing', () => {
  expect(translate('en', 'errors.fields', { summary: '1, 2 & <b>{{name}}</b> $&' })).toBe(
    'Entries 1, 2 & <b>{{name}}</b> $& of .',
  )
})

test('a key without any text is shown and logged as such', () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation()
  expect(translate('de', 'list')).toBe(MISSING_TEXT)
  expect(warn).toHaveBeenCalledWith('Translation key was missing a phrase: list')
})
