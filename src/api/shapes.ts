/**
 * What a server sends can have any shape, and one odd value would take a whole screen away. These read a value as what it
 * should be, where it enters. What is something else counts as missing.
 */

export function isRecord(value: unknown): value is Readonly<Record<string, unknown>> {
  return typeof value === 'object' && value !== null
}

/** Numbers and flags are texts, too: the server isn't strict with them. */
export function readText(value: unknown) {
  if (typeof value === 'string') return value
  return typeof value === 'number' || typeof value === 'boolean' ? String(value) : null
}

/** Each text keeps its place, which may have a meaning. */
export const readTexts = (value: unknown) => (Array.isArray(value) ? value.map((text) => readText(text) ?? '') : null)

export const readList = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : [])

export const readNumber = (value: unknown) => {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value
  return typeof number === 'number' && !Number.isNaN(number) ? number : null
}

/** The members that a record should have, none of them sure. */
export type Unchecked<Members> = { readonly [Name in keyof Members]?: unknown }

export const readRecord = <Members>(value: unknown): Unchecked<Members> => (isRecord(value) ? value : {})

/**
 * Some answers decide what is saved, kept or shown from then on. With status 200 there can come something else as well, or
 * nothing: that is a failure, and asked for again.
 */
export const ANSWERS = {
  list: (answer: unknown) => Array.isArray(answer) || answer === null,
  /** Empty where there is none. */
  entry: (answer: unknown) => isNothing(answer) || isRecord(readRecord<{ value: unknown }>(answer).value),
  form: (answer: unknown) => isNothing(answer) || hasOneOf(answer, ['children', 'name']),
  profiles: (answer: unknown) => isEmptyOrHolds(answer, 'profiles'),
  suggestions: (answer: unknown) => isEmptyOrHolds(answer, 'suggestions'),
  site: (answer: unknown) => hasOneOf(answer, ['applicationName', 'buildNumber', 'headerImageUrl', 'timezoneOffset']),
} as const satisfies Readonly<Record<string, (answer: unknown) => boolean>>

const isNothing = (answer: unknown) => answer === null || answer === undefined || answer === ''

const hasOneOf = (answer: unknown, names: readonly string[]) => isRecord(answer) && names.some((name) => name in answer)

/** Who has none may get an empty record. */
const isEmptyOrHolds = (answer: unknown, name: string) =>
  answer === null || (isRecord(answer) && (name in answer || Object.keys(answer).length === 0))

/** A record that a screen draws: each of these members is a text, or missing. */
export const withTexts = <Members extends object>(record: Members, names: readonly (keyof Members)[]): Members => ({
  ...record,
  ...Object.fromEntries(names.map((name) => [name, readText(record[name]) ?? undefined])),
})

/** What a text of a web page says; undefined when it is no JSON. */
export function readJSON(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
