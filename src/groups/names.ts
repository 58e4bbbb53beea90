interface Person {
  firstName?: string | null | undefined
  lastName?: string | null | undefined
  username?: string | null | undefined
}

type People = readonly (Person | null | undefined)[]

/** Empty for somebody without a name, and for nobody. */
export const fullName = (person: Person | null | undefined) =>
  `${person?.firstName ?? ''} ${person?.lastName ?? ''}`.trim()

/** The names that several people have. */
export function sharedNames(people: People): ReadonlySet<string> {
  const names = people.map(fullName)
  const lastPlaces = new Map(names.map((name, place) => [name, place]))
  return new Set(names.filter((name, place) => name && lastPlaces.get(name) !== place))
}

/** What tells somebody from others who have the same name; nothing where nobody has it. */
export const usernameAmong = (shared: ReadonlySet<string>, person: Person | null | undefined) =>
  shared.has(fullName(person)) ? person?.username : undefined

export const withUsername = (name: string, username: string | null | undefined) =>
  username ? `${name} (${username})` : name

/** Of people who share a name, each has the username. */
export function distinctNames(people: People) {
  const shared = sharedNames(people)
  return people.map((person) => withUsername(fullName(person), usernameAmong(shared, person)))
}
