import { readFileSync } from 'node:fs'

import { languageName } from '../languageName'
import { LANGUAGES } from '../languages'
import { resources } from '.'
import { en } from './en'
import { untranslated } from './en/untranslated'
import permissions from './permissions.json'

const languages = Object.entries(resources)

/**
 * One wording for everybody: diagnoses, the move from the former apps, the menus of a table's cells,
 * and the few texts of the fields beside them.
 */
const STAYS_ENGLISH = [
  /^form\.osics\.|^components\.(?:osiics-database|table-tooltip|embedded-dashboard)\./,
  /^screens\.(?:migration\.|login\.athlete-migration|home\.(?:athlete-help|migration-success|migration-apple-health))/,
  /^components\.dropdown\.multiple-selected$/,
]
const isToBeTranslated = (key: string) => !(key in untranslated) && !STAYS_ENGLISH.some((keys) => keys.test(key))

/** Placeholders and tags, in whatever order the grammar wants them. */
const partsOf = (text: string) => (text.match(/\{\{[^}]+\}\}|<\/?\w+>/g) ?? []).toSorted().join(' ')

/** The button names no provider in these languages. */
const WITHOUT_PROVIDER = 'screens.login.login-sso'

const BLUETOOTH_STATES = ['connecting', 'couldnt-connect', 'receiving-data', 'connected', 'disconnected']

/** What no text of a language holds. */
const TYPOGRAPHY: Readonly<Record<string, RegExp>> = {
  de: /\bdu\b|\bdein(?:e[mnrs]?)?\b|"/i,
  es: /…/,
  fr: /[^\s\u00a0][?!]| [?:]/,
  it: /…|[“”„«»’]/,
  ja: /[?!]$/,
  ko: /…|[。、]/,
  nl: /…|\bje\b|\bjouw\b/i,
  pt: /\btu\b/i,
  zh_CN: /…$|你|[^\d\s.][,?!]/,
}

/** Shows characters of a keyboard as they stand there. */
const SYMBOLS = 'components.password-policy.consecutive-symbols'

/** Texts that stand for one thing, and read the same in a language. The keys of a line name the languages. */
const equalTexts: Record<string, string[][]> = JSON.parse(readFileSync(`${__dirname}/equalTexts.json`, 'utf8'))

test.each(languages)('%s says all that English says, with the same parts', (code, catalogue) => {
  const texts: Readonly<Record<string, string | undefined>> = catalogue
  const missing = Object.keys(en).filter((key) => isToBeTranslated(key) && !texts[key]?.trim())
  expect(missing).toEqual([])

  const wrongParts = Object.entries(texts).filter(
    ([key, text = '']) => key !== WITHOUT_PROVIDER && partsOf(text) !== partsOf(Object(en)[key]),
  )
  expect(wrongParts).toEqual([])
  const slips = Object.entries(texts).filter(([key, text = '']) => key !== SYMBOLS && TYPOGRAPHY[code]?.test(text))
  expect(slips).toEqual([])

  expect(new Set(BLUETOOTH_STATES.map((state) => texts[`screens.bluetooth.${state}`])).size).toBe(5)
  const groups = Object.entries(equalTexts).flatMap(([codes, group]) => (codes.split(' ').includes(code) ? group : []))
  expect(groups.filter((keys) => new Set(keys.map((key) => texts[key])).size > 1)).toEqual([])
})

/** Codes and tags both begin with the language. */
const languagesIn = (texts: object) =>
  Object.keys(texts)
    .map((tag) => tag.slice(0, 2))
    .toSorted()

test('profiles name every language, and phones ask for permissions in it', () => {
  // A name that the app doesn't know stays English.
  expect(Object.values(LANGUAGES).filter((name) => languageName(name, 'ja') === name)).toEqual([])
  expect(languagesIn(permissions)).toEqual(languagesIn(LANGUAGES))
})
