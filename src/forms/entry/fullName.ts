import type { FormViewModel } from '@/forms/engine'

interface Person {
  firstName?: string | null | undefined
  lastName?: string | null | undefined
  username?: string | null | undefined
}

/** Empty for somebody without a name, and for nobody. */
export const fullName = (person: Person | null | undefined) =>
  `${person?.firstName ?? ''} ${person?.lastName ?? ''}`.trim()

/** Of people who share a name, each has the username. */
export function distinctNames(people: readonly (Person | null | undefined)[]) {
  const names = people.map(fullName)
  const lastPlaces = new Map(names.map((name, place) => [name, place]))
  const shared = new Set(names.filter((name, place) => lastPlaces.get(name) !== place))
  return names.map((name, place) => {
    const username = name && shared.has(name) && people[place]?.username
    return username ? `${name} (${username})` : name
  })
}

/** Of those whom the entry is about, as far as they are known. */
export const athleteNames = ({ multipleUsersDetails, params, userDetails }: FormViewModel) =>
  (params.isGroupEntry ? multipleUsersDetails : [userDetails]).map(fullName).filter(Boolean)
