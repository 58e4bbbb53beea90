import { readRecord, readText } from '@/api'

/** Settings as the app holds them: texts by key. Nobody may have set one, or only emptied it. */
export type Settings<Name extends string = string> = Readonly<Partial<Record<Name, string | null>>>

/** Those of a definition's settings that have one of the names. What the server sent as a number counts as its text. */
export function readSettings<Name extends string>(properties: unknown, names: ReadonlySet<Name>): Settings<Name> {
  const settings: Partial<Record<Name, string | null>> = {}
  for (const [name, value] of Object.entries(readRecord<Record<string, unknown>>(properties))) {
    if (isOneOf(names, name) && value !== undefined) settings[name] = readText(value)
  }
  return settings
}

function isOneOf<Name extends string>(names: ReadonlySet<Name>, name: string): name is Name {
  const all: ReadonlySet<string> = names
  return all.has(name)
}

/** The names in a set of them. */
export type NameIn<Names> = Names extends ReadonlySet<infer Name> ? Name : never

/** Reads settings one by one. A default stands in for a missing key only: a null that the server sent stays null. */
export function settingsReader(properties: unknown) {
  const given = readRecord<Record<string, unknown>>(properties)
  const text = <Default>(key: string, missing: Default) => (given[key] === undefined ? missing : readText(given[key]))
  return {
    text,
    either: (key: string, otherKey: string) => text(key, null) || text(otherKey, null),
    holds: (key: string, value: string) => text(key, null) === value,
  }
}
