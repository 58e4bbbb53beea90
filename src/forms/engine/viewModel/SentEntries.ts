import { action, compareStructural, makeObservable, observableRef } from 'mobx'

import { isRefusal, isSessionEnd, kelvoraAPI } from '@/api'

import { askInParts } from '../askInParts'
import type { Event, EventRecord } from '../Event'
import { NOT_SAVED } from '../EventForm'

/** By their order, and null for one that the server doesn't have. */
type SavedIds = readonly (number | null)[]

/** What the server has of entries that were sent and never answered. */
export interface FoundEntries {
  ids: SavedIds
  /** Of entries of the same person and time that hold something else: they may be these, and corrected since. */
  similarIds: SavedIds
}

/** What somebody has done to an entry of the server, so that it can't be changed any more. */
export type Barrier = 'gone' | 'locked'

interface Sending {
  /** Looks for entries that may be there already. */
  find: (events: readonly EventRecord[]) => Promise<FoundEntries>
  /** Lays an entry over what the server has of it. Gives nothing when that changes nothing, and why it can't be changed. */
  merge?: (event: Event, note: SentNote) => Promise<Event | Barrier | null>
  /** When the entries were typed, in milliseconds of the server's clock. */
  typedAt: number
  /** Whether the entries are still to be sent once the earlier ones have been looked for. */
  isWanted: () => boolean
  save: (events: readonly Event[]) => Promise<SavedIds>
}

/** What is known of an entry's way to the server, or of the way of a group's entries. */
export interface SentNote {
  /** The ids that they have there, by the person that each is about. */
  readonly ids: ReadonlyMap<number, number>
  /**
   * Sent as new. The answer never came, or proved nothing: the server may have them all the same. `enteredOnTime` says when
   * they left.
   */
  readonly unproven: readonly EventRecord[]
  /** As they were typed here when the server is known to have got them the last time. */
  readonly arrived: readonly EventRecord[]
  /** Sent since then, over what is there. The answer never came. `updatedAt` says when they were typed. */
  readonly corrections: readonly EventRecord[]
  /** Entries of the server that looked like these and are others, as the user has said. */
  readonly otherIds: ReadonlySet<number>
}

export const NOTHING_SENT: SentNote = {
  ids: new Map(),
  unproven: [],
  arrived: [],
  corrections: [],
  otherIds: new Set(),
}

/** By the person that an entry is about, what the server has said against it, if anything. */
export type Refusals = ReadonlyMap<number, unknown>

/**
 * Not all of a group's entries are on the server now, and those that are missing may be so for different reasons. The next
 * try sends them again.
 */
export class PartlySaved extends Error {
  readonly refusals: Refusals

  constructor(refusals: Refusals) {
    super(`${refusals.size} entries were not saved`)
    this.refusals = refusals
  }
}

/** The entries about these people have been deleted elsewhere. The user decides whether they are to be saved as new ones. */
export class EntryGone extends Error {
  readonly userIds: readonly number[]

  constructor(userIds: readonly number[]) {
    super('Somebody has deleted the entry')
    this.userIds = userIds
  }
}

/** Somebody has locked the entry, and not from here. */
export class EntryLocked extends Error {}

/** An entry on the server that may be one of these, by the person that it is about. */
export type SimilarIds = Readonly<Record<string, number>>

/** Only the user knows whether entries that were sent and never answered are those on the server, and corrected since. */
export class MaybeSaved extends Error {
  readonly similarIds: SimilarIds

  constructor(similarIds: SimilarIds) {
    super('Some entries may be on the server already')
    this.similarIds = similarIds
  }
}

/** Whoever says that these are the same entries goes on with them. Otherwise they may still be those of another note. */
export function noteSimilar(note: SentNote, similarIds: SimilarIds, isSame: boolean): SentNote {
  if (!isSame) return { ...note, otherIds: new Set([...note.otherIds, ...Object.values(similarIds)]) }
  const isAsked = ({ userId }: EventRecord) => Boolean(similarIds[userId])
  const ids = new Map(Object.entries(similarIds).map(([userId, id]) => [Number(userId), id]))
  return {
    ...note,
    ids: new Map([...note.ids, ...ids]),
    unproven: note.unproven.filter((event) => !isAsked(event)),
    // Nobody knows which of the texts has arrived.
    corrections: [...note.corrections, ...note.unproven.filter(isAsked)],
  }
}

/** What was sent about these people is no longer there. From now on, theirs are new entries. */
export function noteGone({ ids, unproven, arrived, corrections, otherIds }: SentNote, userIds: readonly number[]) {
  const others = (known: readonly EventRecord[]) => known.filter(({ userId }) => !userIds.includes(userId))
  return {
    ids: new Map([...ids].filter(([userId]) => !userIds.includes(userId))),
    unproven: others(unproven),
    arrived: others(arrived),
    corrections: others(corrections),
    otherIds,
  }
}

/** From here on the server may have these, and whoever changes something else in them makes the rest no newer. */
export function noteTyped(note: SentNote, events: readonly Event[], typedAt: number): SentNote {
  const texts = events.map((event) => event.with({ updatedAt: new Date(typedAt) }))
  const isThere = ({ id, userId }: EventRecord) => id > 0 || note.ids.has(userId)
  return {
    ...note,
    unproven: withTexts(
      note.unproven,
      texts.filter((event) => !isThere(event)),
    ),
    corrections: withTexts(note.corrections, texts.filter(isThere)),
  }
}

/** Takes over what the server says of entries that were sent: the id of each that it has. */
export function noteAnswers(note: SentNote, events: readonly EventRecord[], answers: SavedIds): SentNote {
  const arrived = events.filter((_, index) => answers[index])
  const ids = new Map(note.ids)
  const without = (known: readonly EventRecord[]) =>
    known.filter(({ userId }) => !arrived.some((event) => event.userId === userId))
  for (const [index, { userId }] of events.entries()) {
    const id = answers[index]
    // The answer to an earlier try can come last.
    if (id && !ids.has(userId)) ids.set(userId, id)
  }
  return {
    ...note,
    ids,
    unproven: note.unproven.filter(({ userId }) => !ids.has(userId)),
    arrived: [...without(note.arrived), ...arrived],
    corrections: without(note.corrections),
  }
}

/** Sends one entry, or those of a group, so that however often somebody tries, each person has it once. */
export class SentEntries {
  note: SentNote
  /** Somebody else goes on with the note as it was, and looks for what is answered only now. */
  isHandedOver = false
  private readonly keep: (note: SentNote) => void

  /** `keep` gets the note before each request leaves, and after each answer. When it throws, nothing is sent. */
  constructor(note = NOTHING_SENT, keep: (note: SentNote) => void = () => {}) {
    this.note = note
    this.keep = keep
    makeObservable<this, 'set'>(this, { note: observableRef, set: action })
  }

  /**
   * Gives the ids that the entries have on the server. Rejects when one wasn't saved: with `PartlySaved` when others were, or
   * weren't for another reason.
   */
  async save(events: readonly Event[], { find, isWanted, merge, save, typedAt }: Sending) {
    if (this.note.unproven.length > 0) await this.findUnproven(find)
    if (!isWanted()) throw new Error('Nobody waits for this save any more')
    const sent = events
      .filter((event) => !this.hasArrived(event))
      .map((event) => (event.id > 0 ? event : event.with({ id: this.note.ids.get(event.userId) ?? -1 })))
    if (sent.length > 0) {
      const refusals = new Map<number, unknown>()
      const merged = await this.lay(sent, merge, refusals)
      const enteredOnTime = new Date(kelvoraAPI.toServerClock(Date.now()))
      const leaving = sent.flatMap((event, index) => (isBarrier(merged[index]) ? [] : event.with({ enteredOnTime })))
      const before = this.note
      const noted = noteTyped(before, leaving, typedAt)
      this.set(noted)
      const changed = merged.filter((event) => event !== null && typeof event !== 'string')
      const { answers, isAnswered, refusal } = await askInParts(changed, async (part) => {
        try {
          return await (part === changed ? save(part) : saveMissing(part, { find, save }))
        } catch (error) {
          if (part.length === 1) for (const { userId } of part) refusals.set(userId, error)
          // The server says so before it looks at anything.
          if (part === changed && isSessionEnd(error)) this.takeBack(noted, before)
          throw error
        }
      })
      const saved = answers.values()
      const ids = merged.map((event, index) => {
        if (isBarrier(event)) return null
        return event ? (saved.next().value ?? null) : (sent[index]?.id ?? null)
      })
      this.take(sent, ids)
      const peopleOf = (applies: (index: number) => boolean) =>
        sent.flatMap(({ userId }, index) => (applies(index) ? userId : []))
      const gone = peopleOf((index) => merged[index] === 'gone')
      if (gone.length > 0) throw new EntryGone(gone)
      const missing = peopleOf((index) => ids[index] === null)
      // Where nobody was saved, not everybody has been asked about.
      const general = isAnswered ? undefined : refusal
      const reasons = new Map(missing.map((userId) => [userId, refusals.get(userId) ?? general]))
      const [reason = NOT_SAVED, ...others] = reasons.values()
      const isOfAll = missing.length === events.length && others.every((other) => wordsOf(other) === wordsOf(reason))
      if (isOfAll) throw reason
      if (missing.length > 0) throw new PartlySaved(reasons)
    }
    return events.map(({ id, userId }) => this.note.ids.get(userId) ?? id)
  }

  /** Each over what the server has of it. Of somebody who has left a group, the server may no longer tell it. */
  private lay(events: readonly Event[], merge: Sending['merge'], refusals: Map<number, unknown>) {
    const layOver = async (event: Event) => {
      try {
        const merged = merge ? await merge(event, this.note) : event
        if (merged === 'locked') refusals.set(event.userId, new EntryLocked())
        return merged
      } catch (error) {
        if (!isRefusal(error)) throw error
        refusals.set(event.userId, error)
        return 'refused'
      }
    }
    return Promise.all(events.map(layOver))
  }

  noteGone(userIds: readonly number[]) {
    this.set(noteGone(this.note, userIds))
  }

  noteSimilar(similarIds: SimilarIds, isSame: boolean) {
    this.set(noteSimilar(this.note, similarIds, isSame))
  }

  private async findUnproven(find: Sending['find']) {
    const { unproven } = this.note
    const look = async (part: readonly EventRecord[]) => {
      const { ids, similarIds } = await find(part)
      return part.map((_, index) => ({ id: ids[index] ?? null, similarId: similarIds[index] }))
    }
    // Somebody may enter data and see none: they are refused each time, and save all the same. A server that has merely
    // failed answers like that, too, but hardly twice.
    const lookTwice = (part: readonly EventRecord[]) =>
      look(part).catch((error: unknown) => {
        if (isRefusal(error) && part.length === 1) return look(part)
        throw error
      })
    const { answers } = await askInParts(unproven, lookTwice)
    this.take(
      unproven,
      answers.map((found) => found?.id ?? null),
    )
    const similar = unproven.flatMap(({ userId }, index) => {
      const id = answers[index]?.similarId
      return id && !this.note.ids.has(userId) ? [[userId, id] as const] : []
    })
    if (similar.length > 0) throw new MaybeSaved(Object.fromEntries(similar))
  }

  private hasArrived(event: EventRecord) {
    const { arrived, corrections } = this.note
    // Until they are answered, nobody knows which text the server has.
    return (
      arrived.some((known) => isSameText(known, event)) && !corrections.some(({ userId }) => userId === event.userId)
    )
  }

  /** These have not been sent after all. Of what another try has sent as well, nobody knows. */
  private takeBack(noted: SentNote, before: SentNote) {
    const textsOf = ({ unproven, corrections }: SentNote) => [...unproven, ...corrections]
    const isKnown = (event: EventRecord) => textsOf(before).some((known) => isSameText(known, event))
    const added = new Set(textsOf(noted).filter((event) => !isKnown(event)))
    const others = (texts: readonly EventRecord[]) => texts.filter((event) => !added.has(event))
    const { unproven, corrections } = this.note
    this.set({ ...this.note, unproven: others(unproven), corrections: others(corrections) })
  }

  private take(events: readonly EventRecord[], answers: SavedIds) {
    this.set(noteAnswers(this.note, events, answers))
  }

  private set(note: SentNote) {
    this.note = note
    this.keep(note)
  }
}

/** By them, people tell one refusal from another. */
const wordsOf = (refusal: unknown) => `${Object(refusal).subType}: ${Object(refusal).message}`

const isBarrier = (merged: unknown) => typeof merged === 'string'

/** For some of those who were refused together: the server may have saved the first of them before it came to the wrong one. */
async function saveMissing(events: readonly Event[], { find, save }: Pick<Sending, 'find' | 'save'>) {
  const added = events.filter(({ id }) => id <= 0)
  const ids = new Map<number, number | null>()
  try {
    const found = added.length > 0 ? await find(added) : undefined
    for (const [index, { userId }] of added.entries()) ids.set(userId, found?.ids[index] ?? null)
  } catch (error) {
    // Who may only enter data saves without having looked.
    if (!isRefusal(error) || events.length > 1) throw error
  }
  const missing = events.filter(({ userId }) => !ids.get(userId))
  const saved = missing.length > 0 ? await save(missing) : []
  for (const [index, { userId }] of missing.entries()) ids.set(userId, saved[index] ?? null)
  return events.map(({ userId }) => ids.get(userId) ?? null)
}

/** Each text once, as old as it is, and the newest last. */
const withTexts = (known: readonly EventRecord[], added: readonly EventRecord[]) => [
  ...known.filter((event) => !added.some((other) => isSameText(event, other))),
  ...added.map((event) => known.find((other) => isSameText(event, other)) ?? event),
]

const textOf = ({ userId, startTime, finishTime, locked, values }: EventRecord) => ({
  userId,
  startTime: Number(startTime),
  finishTime: Number(finishTime),
  locked,
  values,
})

const isSameText = (one: EventRecord, other: EventRecord) => compareStructural(textOf(one), textOf(other))
