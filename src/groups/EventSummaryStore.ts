import { endOfDay, startOfDay } from 'date-fns'
import { reaction } from 'mobx'

import { type EntrySummary, IEventService, logFailure, type UserRecord } from '@/api'
import { toKelvoraTime } from '@/forms/engine'
import { askServer, type Connection } from '@/offline'
import { observeFields } from '@/state'

/** An entry in a list, with its times as this device tells them. */
export type EventSummaryItem = EntrySummary & { startTime: number; endTime: number }

export interface Period {
  start: Date
  finish: Date
}

interface EventSummaryParts {
  readonly accounts: { readonly currentAccount: { timezoneOffset?: number } | null }
  readonly auth: { readonly isAuthed: boolean }
  readonly offline: Connection
  readonly user: { readonly user: Pick<UserRecord, 'id'> | null }
}

/** What was entered about the signed-in user in the days that a screen has asked for last. */
export class EventSummaryStore {
  eventSummary: readonly EventSummaryItem[] = []
  /** The days that `eventSummary` covers; null until there has been an answer. */
  period: Period | null = null
  /** Why the last request failed, if so. */
  failure: unknown = null
  private request: Period | null = null
  private readonly parts: EventSummaryParts | null

  /** Without its parts it knows of no entries. */
  constructor(parts: EventSummaryParts | null) {
    this.parts = parts
    observeFields(this, { except: ['parts'] })
  }

  get isRefreshing() {
    return this.request !== null
  }

  /** From the beginning of one day to the end of another. Of several requests the newest counts. */
  fetchEventSummary = async (start: Date, finish: Date) => {
    const userId = this.parts?.user.user?.id
    if (!this.parts || userId === undefined) return
    const { accounts, offline } = this.parts
    const period = { start: startOfDay(start), finish: endOfDay(finish) }
    const offset = accounts.currentAccount?.timezoneOffset ?? 0
    this.ask(period)
    try {
      const [from, to] = [serverTime(period.start, offset), serverTime(period.finish, offset)]
      const found = await askServer(offline, IEventService.findSummariesForUser(userId, from, to, 0, -1))
      if (this.request === period) this.take(period, readSummaries(found ?? [], offset))
    } catch (error) {
      logFailure('[ACTIVITY]', error)
      if (this.request === period) this.fail(error)
    }
  }

  /** Forgets the entries at the end of each session, until the returned function is called. */
  start() {
    return reaction(
      () => this.parts?.auth.isAuthed,
      (isAuthed) => isAuthed || this.clear(),
    )
  }

  private ask(period: Period) {
    this.request = period
  }

  private take(period: Period, eventSummary: readonly EventSummaryItem[]) {
    this.clear()
    this.period = period
    this.eventSummary = eventSummary
  }

  /** What was there stays, with the days that it covers. */
  private fail(failure: unknown) {
    this.request = null
    this.failure = failure
  }

  private clear() {
    this.request = null
    this.failure = null
    this.period = null
    this.eventSummary = []
  }
}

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
