import { endOfDay, startOfDay } from 'date-fns'
import { reaction } from 'mobx'

import { type EntrySummary, IEventService, type UserRecord } from '@/api'
import { toKelvoraTime } from '@/forms/engine'
import { askServer, type Connection } from '@/offline'
import { Fetched, observeFields } from '@/state'
import type { SavedAccount } from '@/storage'

/** An entry in a list, with its times as this device tells them. */
export type EventSummaryItem = EntrySummary & { startTime: number; endTime: number }

export interface Period {
  start: Date
  finish: Date
}

interface EventSummaryParts {
  readonly accounts: {
    readonly currentAccount: Pick<SavedAccount, 'timezoneOffset'> | null
    learnOffset: () => Promise<number | undefined>
  }
  readonly auth: { readonly isAuthed: boolean }
  readonly offline: Connection
  readonly user: { readonly user: Pick<UserRecord, 'id'> | null }
}

/** What was entered about the signed-in user in the days that a screen has asked for last. */
export class EventSummaryStore {
  private readonly found = new Fetched<{ period: Period; entries: readonly EventSummaryItem[] }>('[ACTIVITY]')
  private readonly parts: EventSummaryParts | null

  /** Without its parts it knows of no entries. */
  constructor(parts: EventSummaryParts | null) {
    this.parts = parts
    observeFields(this, { except: ['found', 'parts'] })
  }

  get eventSummary() {
    return this.found.value?.entries ?? NO_ENTRIES
  }

  /** The days that `eventSummary` covers; null until there has been an answer. */
  get period() {
    return this.found.value?.period ?? null
  }

  get failure() {
    return this.found.failure
  }

  get isRefreshing() {
    return this.found.isRunning
  }

  /** From the beginning of one day to the end of another. Of several requests the newest counts. */
  fetchEventSummary = async (start: Date, finish: Date) => {
    const userId = this.parts?.user.user?.id
    if (!this.parts || userId === undefined) return
    const { accounts, offline } = this.parts
    const period = { start: startOfDay(start), finish: endOfDay(finish) }
    const known = accounts.currentAccount?.timezoneOffset ?? 0
    const [from, to] = [serverTime(period.start, known), serverTime(period.finish, known)]
    await this.found.fetch(async () => {
      const summaries = IEventService.findSummariesForUser(userId, from, to, 0, -1)
      const [found, offset = 0] = await askServer(offline, Promise.all([summaries, accounts.learnOffset()]))
      return { period, entries: readSummaries(found ?? [], offset) }
    })
  }

  /** Forgets the entries at the end of each session, until the returned function is called. */
  start() {
    return reaction(
      () => this.parts?.auth.isAuthed,
      (isAuthed) => isAuthed || this.found.clear(),
    )
  }
}

const NO_ENTRIES: readonly EventSummaryItem[] = []

const serverTime = (time: Date, offset: number) => toKelvoraTime({ timestamp: time.getTime(), offset })

/** Entries without a summary or a name are none that the user should see. A text in place of the list fails here. */
function readSummaries(found: readonly EntrySummary[], offset: number): EventSummaryItem[] {
  const deviceTime = (time: number | string) => toKelvoraTime({ timestamp: Number(time), offset: -offset })
  return found
    .filter(({ eventSummary, id, name }) => eventSummary && id && name)
    .map((entry) =>
      Object.assign({}, entry, { startTime: deviceTime(entry.startTime), endTime: deviceTime(entry.endTime) }),
    )
}
