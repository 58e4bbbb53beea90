/*
 * Checks how a text is chosen and filled, through `createI18n` with small catalogues of its own.
 * The expected order is the reader's language, then English, and within each language the plural
 * wording, if the count asks for it, before the plain one.
 */
import type { TranslationKey } from './catalogues'
import { createI18n } from './I18n'
import type { TranslationValues } from './translate'

/**
 * The gaps matter: German has an empty text for the reports, Chinese has neither that key nor a
 * plural, and French names the count in both wordings, so that the result shows which text was
 * taken.
 */
const texts = {
  en: {
    'screens.create-report.last-entry': 'Last entry',
    'screens.create-report.last-entry_plural': 'Last {{count}} entries',
    'screens.home.widgets.reports': 'Reports',
    'screens.home.widgets.reports.empty-message': 'Add saved report',
    'components.table.errors': 'Entries {{-errorStringSummary}} of {{name}}.',
  },
  de: {
    'screens.create-report.last-entry': 'Letzter Eintrag',
    'screens.create-report.last-entry_plural': 'Letzte {{count}} Einträge',
    'screens.home.widgets.reports': '',
  },
  fr: {
    'screens.create-report.last-entry': '{{count}} entrée',
    'screens.create-report.last-entry_plural': '{{count}} entrées',
  },
  ja: {
    'screens.create-report.last-entry': '最後の記録',
    'screens.create-report.last-entry_plural': '最後の{{count}}件',
  },
  zh_CN: { 'screens.create-report.last-entry': '最后一条' },
}

const lastEntry = 'screens.create-report.last-entry'
/**
 * This key has a text and is also the beginning of a longer one, which a catalogue nested at the
 * dots could not hold.
 */
const reports = 'screens.home.widgets.reports'

// French counts 0 as singular, "0 entrée", where English takes the plural, "Last 0 entries".
// Chinese has no plural wording for 3 and keeps its own plain text; it doesn't go on to the
// English plural.
test.each<[string | undefined, TranslationKey, TranslationValues, string]>([
  ['de', lastEntry, {}, 'Letzter Eintrag'],
  ['de', reports, {}, 'Reports'],
  ['de', `${reports}.empty-message`, {}, 'Add saved report'],
  ['sv', lastEntry, {}, 'Last entry'],
  [undefined, lastEntry, {}, 'Last entry'],
  ['zh', lastEntry, {}, '最后一条'],
  ['zh', reports, {}, 'Reports'],
  ['zh_CN', reports, {}, 'Reports'],
  ['en', lastEntry, { lng: 'de' }, 'Letzter Eintrag'],
  ['en', lastEntry, { count: 0 }, 'Last 0 entries'],
  ['en', lastEntry, { count: 1 }, 'Last entry'],
  ['fr', lastEntry, { count: 0 }, '0 entrée'],
  ['fr', lastEntry, { count: 2 }, '2 entrées'],
  ['ja', lastEntry, { count: 3 }, '最後の3件'],
  ['zh', lastEntry, { count: 3 }, '最后一条'],
])('in %s, %s with %j reads "%s"', (language, key, values, expected) => {
  expect(createI18n(language, texts).t(key, values)).toBe(expected)
})

test('values go in as they are, a missing one as nothing', () => {
  // `$&` would turn into the matched placeholder if the value went in as a replacement string, and
  // `{{name}}` would be filled if the result were searched again.
  const errorStringSummary = '1, 2 & <b>{{name}}</b> $&'
  // No `name` is given, so nothing stands before the full stop. The hyphen in
  // `{{-errorStringSummary}}` is no part of the value's name.
  expect(createI18n('en', texts).t('components.table.errors', { count: 1, errorStringSummary })).toBe(
    'Entries 1, 2 & <b>{{name}}</b> $& of .',
  )
})

test('a key without any text is shown and logged as such', () => {
  // Keeps the expected warning out of the test's output and records it for the last check.
  const warn = jest.spyOn(console, 'warn').mockImplementation()
  // Neither German nor English has this key here, and it doesn't begin like a diagnosis, so the
  // search ends without a text.
  expect(createI18n('de', texts).t('screens.home.switch')).toBe('ERROR: Missing localization information')
  expect(warn).toHaveBeenCalledWith('Translation key was missing a phrase: screens.home.switch')
})
