import { reaction } from 'mobx'

import { isSessionEnd, isSilence, logFailure, Retry } from '@/api'
import { lifecycle } from '@/platform/lifecycle'
import { observeFields } from '@/state'
import type { OfflineQueueEntry } from '@/storage'

import { askServer } from '../askServer'
import type { OfflineStore } from '../OfflineStore'
import type { EntryQueue } from './EntryQueue'
import { refusalOf } from '../failures'
import { FormCheck } from './FormCheck'
import { sendEntry, type Sending } from './sendEntry'

/** So many entries in a row without an answer say that there is no server. */
const LONGEST_SILENCE = 3

/**
 * Sends what waits in the queue: as soon as there is something to send and somebody to send it to, and again after growing
 * pauses for as long as something fails.
 */
export class QueueSync {
  private run: object | null = null
  /** Entries that failed the last time go last, so that none keeps the others from the server. */
  private readonly failed = new Set<number>()
  private readonly retry = new Retry(() => void this.sync())
  private readonly queue: EntryQueue
  private readonly server: OfflineStore
  private readonly copies: Sending['copies']

  constructor(queue: EntryQueue, server: OfflineStore, copies: Sending['copies']) {
    this.queue = queue
    this.server = server
    this.copies = copies
    observeFields(this, { except: ['failed', 'retry', 'queue', 'server', 'copies'] })
  }

  get isRunning() {
    return this.run !== null
  }

  start() {
    const stops = [
      reaction(
        () => this.queue.account,
        () => this.forget(),
      ),
      reaction(
        () => ({
          isPossible: this.isPossible,
          waiting: this.queue.getEntriesToSync(),
          links: this.queue.links.notes,
        }),
        () => void this.sync(),
        { fireImmediately: true },
      ),
      // Nobody who opens the app waits for the end of a long pause.
      lifecycle.onStateChange((state) => state === 'active' && void this.sync()),
    ]
    return () => {
      this.forget()
      stops.forEach((stop) => stop())
    }
  }

  /** One run at a time. What is queued or changed meanwhile goes along. */
  async sync() {
    if (this.run || !this.isPossible) return
    const run = {}
    this.setRun(run)
    const isComplete = await this.sendAll(() => this.run === run && this.isPossible)
    if (this.run !== run) return
    this.setRun(null)
    if (!isComplete) {
      this.retry.again()
      return
    }
    this.retry.stop()
    // Something may have been queued in its last moments.
    if (this.queue.getEntriesToSync().length > 0) void this.sync()
  }

  private get isPossible() {
    return this.queue.account !== null && this.server.hasSession
  }

  /** Tells whether nothing is left to try again. */
  private async sendAll(isWanted: () => boolean) {
    const sending: Sending = { queue: this.queue, server: this.server, copies: this.copies, isWanted }
    try {
      const isSent = await this.sendEntries(sending)
      const isLinked = isWanted() && (await this.tellLinks())
      if (isWanted()) this.queue.tidy()
      return isSent && isLinked
    } catch (error) {
      logFailure('[OFFLINE] Sending the entries', error)
      if (isWanted() && isSessionEnd(error)) this.server.loseSession()
      return false
    }
  }

  /** What the server refuses stays noted until the next run: nothing changes that by itself. */
  private async tellLinks() {
    try {
      await this.queue.links.tell()
      return true
    } catch (error) {
      if (isSessionEnd(error)) throw error
      logFailure('[OFFLINE] Linking entries', error)
      return false
    }
  }

  private async sendEntries(sending: Sending) {
    const { queue, server, isWanted } = sending
    const tried = new Map<number, string | null>()
    const findNext = () => {
      const untried = queue.getEntriesToSync().filter(({ id, data }) => tried.get(id) !== data)
      return untried.find(({ id }) => !this.failed.has(id)) ?? untried[0]
    }
    let next = findNext()
    if (!next) return true
    const [check] = await askServer(server, Promise.all([FormCheck.begin(), server.learnOffset()]))
    let silence = 0
    let isComplete = true
    for (; next && isWanted(); next = findNext()) {
      tried.set(next.id, next.data)
      try {
        await this.send(next, check, sending)
        this.failed.delete(next.id)
        silence = 0
      } catch (error) {
        isComplete = false
        this.failed.add(next.id)
        silence = isSilence(error) ? silence + 1 : 0
        if (isSessionEnd(error) || silence === LONGEST_SILENCE) throw error
      }
    }
    return isComplete && !next
  }

  /** Rejects when it will do to try again. An entry that needs the user says so itself. */
  private async send(entry: OfflineQueueEntry, check: FormCheck, sending: Sending) {
    const { queue, server, isWanted } = sending
    try {
      const schema = await askServer(server, check.findForm(entry))
      if (!isWanted()) return
      if (typeof schema === 'string') queue.update(entry.id, () => ({ error: schema }))
      else await sendEntry(entry, schema, sending)
    } catch (error) {
      logFailure('[OFFLINE] Sending an entry', error)
      const refusal = isWanted() && refusalOf(error)
      if (!refusal) throw error
      // What was typed meanwhile has its own try.
      queue.update(entry.id, ({ data }) => (data === entry.data ? { refused: undefined, ...refusal } : {}))
    }
  }

  private forget() {
    this.run = null
    this.failed.clear()
    this.retry.stop()
  }

  private setRun(run: object | null) {
    this.run = run
  }
}
