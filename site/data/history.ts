import type { EventJSONValue } from '../../src/api/records.ts'
import { fillHistoryFields } from '../historyFields.ts'
import { Chance } from './chance.ts'
import {
  type Day,
  type DayEntry,
  diaries,
  makeForeignInjury,
  makeInjury,
  makeProfile,
  makeTreatment,
} from './diaries.ts'
import { makeEntry } from './entryBuilder.ts'
import type { Form } from './formBuilder.ts'
import type { Person } from './people.ts'

/** Days back from today for which there are entries. */
const DAYS = 120
const INJURED = 40
const FIRST_ID = 20_001

/** Those who come to rehabilitation. */
const INJURED_IDS = new Set([12, 18, 31])

export interface History {
  entries: EventJSONValue[]
  profiles: EventJSONValue[]
  /** By the id of the entry that holds them, the ids of the entries linked to it. */
  links: Map<number, Set<number>>
}

/** What was entered in the months up to yesterday. Today is left for whoever tries the app. */
export const makeHistory = (people: readonly Person[], forms: readonly Form[], today: Date): History => {
  const formIds = new Set(forms.map(({ schema }) => schema.id))
  const history: History = { entries: [], profiles: [], links: new Map() }
  let nextId = FIRST_ID

  const add = (shelf: EventJSONValue[], { user }: Person, entry: DayEntry | undefined): number => {
    const id = nextId++
    if (entry && formIds.has(entry.formId)) shelf.push(makeEntry(id, { enteredBy: user.id, ...entry, userId: user.id }))
    return id
  }

  for (const person of people) {
    if (person.role !== 'athlete') continue
    const chance = new Chance(person.user.id)
    const usualWeight = chance.between(56, 88)
    const day = (daysBack: number): Day => ({
      person,
      chance,
      daysBack,
      at: (hour, minute = 0) =>
        new Date(today.getFullYear(), today.getMonth(), today.getDate() - daysBack, hour, minute),
      weight: usualWeight + Math.sin(daysBack / 20) + chance.between(-3, 3) / 10,
    })
    add(history.profiles, person, makeProfile(day(DAYS)))
    const firstEntry = history.entries.length
    for (let daysBack = DAYS; daysBack > 0; daysBack--) {
      const thisDay = day(daysBack)
      for (const diary of diaries) add(history.entries, person, diary(thisDay))
    }
    if (INJURED_IDS.has(person.user.id) && formIds.has(104)) {
      const injuryId = add(history.entries, person, makeInjury(day(INJURED)))
      const treatments = [35, 28, 21, 14].map((daysBack) => add(history.entries, person, makeTreatment(day(daysBack))))
      history.links.set(injuryId, new Set(treatments))
      add(history.entries, person, makeForeignInjury(day(INJURED + 30)))
    }
    // The newest is what new entries start from; those before it are older than the fields about the past.
    const ownEntries = history.entries.slice(firstEntry)
    for (const form of forms) {
      const entries = ownEntries.filter(({ formId }) => Number(formId) === form.schema.id)
      fillHistoryFields(form, entries, entries.length - 1)
    }
  }
  return history
}
