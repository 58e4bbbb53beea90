import { IEventService, inTime, isRefusal, logFailure } from '@/api'
import { isGone } from '@/forms/engine'
import { observeFields } from '@/state'
import type { LinkNote, SecureStorage } from '@/storage'

/** Nobody waits for it, and a server that is slow may still do what has been given up here. */
const PATIENCE = 60_000

/** The queue's ids are times in milliseconds. No server counts as far. */
export const isQueueId = (id: number) => id >= 1e12

interface Queue {
  /** Under which the server has an entry, or else its id in the queue. */
  idThere(id: number): number
}

/** What is said of some entries, and of the one that links them or doesn't. */
type Word = Pick<LinkNote, 'holderId' | 'isLinked'> & { readonly linkedIds: readonly number[] }

interface RefusedNote {
  note: LinkNote
  refusal: unknown
}

/**
 * Which entries link which, as far as the server is still to be told. A link is noted on the device as soon as it is made,
 * and stays there until the server has it. So it needs neither the form that made it nor the connection of that moment.
 */
export class LinkNotes {
  notes: readonly LinkNote[] = []
  private account: SecureStorage | null = null
  /** One call after the other: a link must not arrive after what takes it back. */
  private newest: Promise<unknown> = Promise.resolve()
  private readonly queue: Queue

  constructor(queue: Queue) {
    this.queue = queue
    observeFields(this, { except: ['account', 'newest', 'queue'] })
  }

  open(account: SecureStorage | null) {
    this.account = account
    this.notes = account?.get('linksToTell') ?? []
  }

  /** The newest word on two entries counts. `account` is whose entries they are: somebody else may be there by now. */
  note(word: Word, account = this.account) {
    const isOpen = account?.id === this.account?.id
    const notes = this.withWord(isOpen ? this.notes : (account?.get('linksToTell') ?? []), word)
    account?.set('linksToTell', notes)
    if (isOpen) this.notes = notes
  }

  /** All that an entry links, given what the server says or has said. `notes` are those of when it was asked. */
  linkedBy(holderId: number, storedIds: readonly number[], notes = this.notes) {
    let ids = storedIds
    for (const note of [...notes, ...this.notes]) {
      if (!this.isSame(note.holderId, holderId)) continue
      const others = ids.filter((id) => !this.isSame(id, note.linkedId))
      if (!note.isLinked) ids = others
      else if (others.length === ids.length) ids = [...ids, note.linkedId]
    }
    return ids
  }

  /** An entry has left the queue for good, and the server never gets it. */
  forget(id: number) {
    this.keep(this.notes.filter(({ holderId, linkedId }) => holderId !== id && linkedId !== id))
  }

  /**
   * Tells the server all that it can be told by now, and gives what it refuses. That stays noted, and is tried again. Rejects
   * when there is no answer.
   */
  tell() {
    const answer = this.newest.then(() => this.tellAll())
    this.newest = answer.catch(() => {})
    return answer
  }

  isSame(id: number, other: number) {
    return this.queue.idThere(id) === this.queue.idThere(other)
  }

  private withWord(notes: readonly LinkNote[], { holderId, isLinked, linkedIds }: Word) {
    const isAbout = (note: LinkNote, linkedId: number) =>
      this.isSame(note.holderId, holderId) && this.isSame(note.linkedId, linkedId)
    const others = notes.filter((note) => !linkedIds.some((id) => isAbout(note, id)))
    const newest = linkedIds.flatMap((linkedId) => {
      const known = notes.find((note) => isAbout(note, linkedId))
      if (!known) return { holderId, linkedId, isLinked, isTold: false }
      if (known.isLinked === isLinked) return known
      // What the server was never told, it needn't take back.
      return known.isTold ? { ...known, isLinked } : []
    })
    return [...others, ...newest]
  }

  private async tellAll() {
    const { account } = this
    const refused: RefusedNote[] = []
    const tried: LinkNote[] = []
    const isReady = ({ holderId, linkedId }: LinkNote) =>
      ![holderId, linkedId].some((id) => isQueueId(this.queue.idThere(id)))
    for (;;) {
      const ready = this.notes.filter((note) => isReady(note) && !tried.includes(note))
      const [first] = ready
      if (!first || this.account !== account) return refused
      const together = ready.filter(
        ({ holderId, isLinked }) => this.isSame(holderId, first.holderId) && isLinked === first.isLinked,
      )
      const told = together.map((note) => (note.isTold ? note : { ...note, isTold: true }))
      this.keep(this.notes.map((note) => told[together.indexOf(note)] ?? note))
      tried.push(...told)
      refused.push(...(await this.ask(told, account)))
    }
  }

  /** The server refuses what is asked for several entries when one of them has gone: then it is asked for each. */
  private async ask(notes: readonly LinkNote[], account: SecureStorage | null): Promise<RefusedNote[]> {
    const [note] = notes
    if (!note || this.account !== account) return []
    const holderId = this.queue.idThere(note.holderId)
    const linkedIds = notes.map(({ linkedId }) => this.queue.idThere(linkedId))
    const call = note.isLinked ? IEventService.addRelationShips : IEventService.removeRelationShips
    try {
      await inTime(call(linkedIds, holderId), PATIENCE, 'the server')
    } catch (error) {
      if (!isRefusal(error)) throw error
      logFailure('Linking entries', error)
      if (notes.length > 1) {
        const refused: RefusedNote[] = []
        for (const single of notes) refused.push(...(await this.ask([single], account)))
        return refused
      }
      const areGone = await Promise.all([holderId, ...linkedIds].map(isGone))
      if (!areGone.includes(true)) return [{ note, refusal: error }]
    }
    // Whatever was said meanwhile is another note.
    if (this.account === account) this.keep(this.notes.filter((known) => !notes.includes(known)))
    return []
  }

  private keep(notes: readonly LinkNote[]) {
    this.account?.set('linksToTell', notes)
    this.notes = notes
  }
}
