import { AppConfig } from '@/config'

import type { PlaceholdersOf, TranslationKey } from './catalogues'
import { type DiagnosisTexts, diagnosisTexts } from './catalogues/diagnoses'

export type Texts = Readonly<Record<string, string>>
export type TextsByLanguage = Readonly<Record<string, Texts>>

type Choice = {
  /** Chooses the wording for one or for several. */
  count?: number
  /** A language for this one text. */
  lng?: string
}

type Value = string | number | null | undefined

export type TranslationValues = Choice & Readonly<Record<string, Value>>

/** The values that a text names have to be given, unless its key is known at run time only. */
type ValuesFor<Key extends TranslationKey> = [PlaceholdersOf<Key>] extends [never]
  ? [values?: Choice]
  : TranslationKey extends Key
    ? [values?: TranslationValues]
    : [values: Choice & Readonly<Record<PlaceholdersOf<Key>, Value>>]

export type Translate = <Key extends TranslationKey>(key: Key, ...values: ValuesFor<Key>) => string

const MISSING_TEXT = 'ERROR: Missing localization information'

/** The languages to look a text up in. Chinese devices give "zh", whatever their script and region. */
const languageChain = (language: string | undefined): readonly string[] => {
  const own = language === undefined ? [] : [language]
  const chinese = language === 'zh' ? ['zh_CN'] : []
  return [...new Set([...own, ...chinese, AppConfig.DEFAULT_LANGUAGE])]
}

const LANGUAGES_WITH_SINGULAR_ZERO = new Set(['fr', 'pt'])

/**
 * Japanese, Korean and Chinese grammar has one form for every number, yet their catalogues, like all others, word the
 * plain key for one thing.
 */
const isPlural = (language: string, count: number) =>
  LANGUAGES_WITH_SINGULAR_ZERO.has(language) ? Math.abs(count) >= 2 : Math.abs(count) !== 1

/** Diagnoses have one wording for everybody. There are so many that they are loaded when the first one is read. */
const isDiagnosisKey = (key: string): key is keyof DiagnosisTexts => key.startsWith('form.osics.diagnosis.')

/** An empty text counts as none: the server sends such for what nobody has translated yet. */
export const findText = (
  texts: TextsByLanguage,
  language: string | undefined,
  key: string,
  count?: number,
): string | undefined => {
  for (const candidate of languageChain(language)) {
    const catalogue = texts[candidate]
    const plural = count !== undefined && isPlural(candidate, count) && catalogue?.[`${key}_plural`]
    const text = plural || catalogue?.[key]
    if (text) return text
  }
  return isDiagnosisKey(key) ? diagnosisTexts[key] : undefined
}

const PLACEHOLDER = /\{\{-?([^{}]+)\}\}/g

export const createTranslate =
  (texts: TextsByLanguage, language: string | undefined): Translate =>
  (key: TranslationKey, values: TranslationValues = {}) => {
    const text = findText(texts, values.lng ?? language, key, values.count)
    if (text === undefined) {
      console.warn(`Translation key was missing a phrase: ${key}`)
      return MISSING_TEXT
    }
    return text.replaceAll(PLACEHOLDER, (_, name: string) => String(values[name] ?? ''))
  }
