import type { GroupAthlete, GroupRecord } from '@/api'
import type { DropdownOption } from '@/components'
import { distinctNames } from '@/groups'

/** One athlete as a field holds them: "12|Berg Anna". */
const athleteValue = ({ id, lastName, firstName }: GroupAthlete) => `${id}|${lastName} ${firstName}`

export const idOfAthlete = (value: string) => Number.parseInt(value, 10)

/** Several stand in one text, so what lies between an id and its name has another sign there. */
export const readAthletes = (text: string) =>
  text === '' ? [] : text.split('|').map((athlete) => athlete.replace('&sep;', '|'))

export const writeAthletes = (athletes: readonly string[]) =>
  athletes.map((athlete) => athlete.replace('|', '&sep;')).join('|')

/** Whom the field offers: the athletes of the group itself. */
export function athleteOptions(group: GroupRecord | null, athletes: readonly GroupAthlete[] | null) {
  const ids = new Set(group?.athletes?.map(Number))
  const offered = (athletes ?? []).filter(({ id }) => ids.has(id))
  const names = distinctNames(offered)
  return offered.map((athlete, index) => ({ value: athleteValue(athlete), label: names[index] ?? '' }))
}

/** Whoever has left the group is still who an entry names, and can be taken out of it. */
export function withOthers(offered: readonly DropdownOption<string>[], named: readonly string[]) {
  const others = [...new Set(named)].filter((athlete) => offered.every(({ value }) => value !== athlete))
  if (others.length === 0) return offered
  return [...others.map((value) => ({ value, label: value.split('|')[1] ?? '' })), ...offered]
}
