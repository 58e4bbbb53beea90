import { loadNames } from './localeSupport'

/** Where a catalogue's code doesn't say it all: the Portuguese one is written for Portugal. */
const TAGS: Readonly<Record<string, string>> = { pt: 'pt-PT', zh_CN: 'zh-CN' }

/** What the app calls countries, or the parts of a clock time, when it speaks a language. */
export function displayNames(language = 'en', type: Intl.DisplayNamesType) {
  const tag = TAGS[language] ?? language
  loadNames(tag)
  return new Intl.DisplayNames([tag, 'en'], { type })
}
