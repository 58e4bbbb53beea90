import { compareStructural } from 'mobx'

import type { Event, EventRecord } from '../Event'
import { NOT_SAVED } from '../EventForm'

/** By their order, and null for one that the server doesn't have. */
type SavedIds = readonly (number | null)[]

interface Sending {
  /** Looks for entries that may be there already. */
  find: (events: readonly EventRecord[]) => Promise<SavedIds>
  /** Whether the entries are still to be sent once the earlier ones have been looked for. */
  isWanted: () => boolean
  save: (events: readonly Event[]) => Promise<SavedIds>
}

/** What is known of an entry's way to the server, or of the way of a group's entries. */
export interface SentNote {
  /** The ids that they have there, by the person that each is about. */
  readonly ids: ReadonlyMap<number, number>
  /** Sent as new. The answer never came, or proved nothing: the server may have them all the same. */
  readonly unproven: readonly EventRecord[]
  /** As the server is known to have them. */
  readonly arrived: readonly EventRecord[]
}

export const NOTHING_SENT: SentNote = { ids: new Map(), unproven: [], arrived: [] }

/** Some of a group's entries are on the server now, and those about these people aren't. The next try sends them again. */
export class PartlySaved extends Error {
  readonly success = NOT_SAVED.success
  readonly error = NOT_SAVED.error
  readonly userIds: readonly number[]

  constructor(userIds: readonly number[]) {
    super(`${userIds.length} entries were not saved`)
    this.userIds = userIds
  }
}

/** Takes over what the server says of entries that were sent: the id of each that it has. */
export function noteAnswers(note: SentNote, events: readonly EventRecord[], answers: SavedIds): SentNote {
  const arrived = events.filter((_, index) => answers[index])
  const ids = new Map(note.ids)
  for (const [index, { userId }] of events.entries()) {
    const id = answers[index]
    // The answer to an earlier try can come last.
    if (id && !ids.has(userId)) ids.set(userId, id)
  }
  return {
    ids,
    unproven: note.unproven.filter(({ userId }) => !ids.has(userId)),
    arrived: [...without(note.arrived, (known) => arrived.some(({ userId }) => userId === known.userId)), ...arrived],
  }
}

/** Sends one entry, or those of a group, so that however often somebody tries, each person has it once. */
export class SentEntries {
  note: SentNote
  private readonly keep: (note: SentNote) => void

  /** `keep` gets the note before each request leaves, and after each answer. When it throws, nothing is sent. */
  constructor(note = NOTHING_SENT, keep: (note: SentNote) => void = () => {}) {
    this.note = note
    this.keep = keep
  }

  /** Gives the ids that the entries have on the server. Rejects when one wasn't saved: with `PartlySaved` when others were. */
  async save(events: readonly Event[], { find, isWanted, save }: Sending) {
    if (this.note.unproven.length > 0) await this.findUnproven(find)
    if (!isWanted()) throw new Error('Nobody waits for this save any more')
    const sent = without(events, (event) => this.note.arrived.some((known) => isSameText(known, event))).map((event) =>
      event.id > 0 ? event : event.with({ id: this.note.ids.get(event.userId) ?? -1 }),
    )
    if (sent.length > 0) {
      this.noteSending(sent)
      const ids = await save(sent)
      this.take(sent, ids)
      const missing = sent.filter((_, index) => ids[index] === null)
      if (missing.length === events.length) throw NOT_SAVED
      if (missing.length > 0) throw new PartlySaved(missing.map(({ userId }) => userId))
    }
    return events.map(({ id, userId }) => this.note.ids.get(userId) ?? id)
  }

  private async findUnproven(find: Sending['find']) {
    const { unproven } = this.note
    // Somebody may enter data and see none: they are refused each time, and save all the same. A server that has merely
    // failed answers like that, too, but hardly twice.
    for (let refusals = 0; refusals < 2; refusals++) {
      try {
        this.take(unproven, await find(unproven))
        return
      } catch (error) {
        if (Object(Object(error).error).type !== 'KelvoraException') throw error
      }
    }
  }

  private noteSending(events: readonly Event[]) {
    const { ids, unproven, arrived } = this.note
    const added = events.filter(({ id }) => id <= 0)
    const others = without(unproven, (known) => added.some((event) => isSameText(known, event)))
    this.set({
      ids,
      unproven: [...others, ...added],
      // Until the answer comes, nobody knows which text the server has.
      arrived: without(arrived, (known) => events.some(({ userId }) => userId === known.userId)),
    })
  }

  private take(events: readonly EventRecord[], answers: SavedIds) {
    this.set(noteAnswers(this.note, events, answers))
  }

  private set(note: SentNote) {
    this.note = note
    this.keep(note)
  }
}

const without = <Item>(items: readonly Item[], isGone: (item: Item) => boolean) => items.filter((item) => !isGone(item))

const textOf = ({ userId, startTime, finishTime, locked, values }: EventRecord) => ({
  userId,
  startTime: Number(startTime),
  finishTime: Number(finishTime),
  locked,
  values,
})

const isSameText = (one: EventRecord, other: EventRecord) => compareStructural(textOf(one), textOf(other))
