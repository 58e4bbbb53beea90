import { when } from 'mobx'

import { IEventService, inTime, logFailure, PATIENCE } from '@/api'
import { type FormValues, type FormViewModel, linkedEntryIds } from '@/forms/engine'
import type { EntryQueue } from '@/offline'

export interface LinkSources {
  readonly offline: { readonly isOfflineMode: boolean }
  readonly queue: Pick<EntryQueue, 'find' | 'getQueueItemFromId'>
}

type LinkingCall = (linkedIds: number[], holderId: number) => Promise<unknown>

/**
 * Tells the server which entries the open one links. It learns a change at once, if it has the open entry and can be
 * reached; what it may have missed comes with the next save. An entry in the offline queue takes its links along.
 */
export class EntryLinks {
  private readonly viewModel: FormViewModel
  private readonly sources: LinkSources
  /** The linked entries that are surely stored as such, and those that may be: some answers never come. */
  private known: Set<number>
  private told: Set<number>
  /** Of an entry in the queue: what it links and the form can't show. */
  private readonly hidden: readonly number[]
  /** One call after the other: a link must not arrive after what takes it back. */
  private newest: Promise<unknown> = Promise.resolve()

  /** `values` are those that the form was opened with. */
  constructor(viewModel: FormViewModel, values: FormValues, sources: LinkSources) {
    this.viewModel = viewModel
    this.sources = sources
    this.known = new Set(linkedEntryIds(viewModel, values))
    this.told = new Set(this.known)
    const queued = viewModel.queueId === null ? undefined : sources.queue.getQueueItemFromId(viewModel.queueId)
    this.hidden = (queued?.embeddedEventIds ?? []).filter((id) => !this.known.has(id))
  }

  /** The open entry is a new one from now on: the server has no links of it. */
  startAnew() {
    this.known.clear()
    this.told.clear()
  }

  /** All that an entry links when it goes into the queue. */
  withHidden(ids: readonly number[]) {
    return [...ids, ...this.hidden.filter((id) => !ids.includes(id))]
  }

  /** Never rejects: the next save tells it again. */
  add(ids: readonly number[]) {
    return this.tryLinking(ids, IEventService.addRelationShips)
  }

  /** Like `add`, for an entry that was made to be linked. */
  addNew(id: number) {
    return this.tryLinking([id], ([serverId = id], holderId) => IEventService.addRelationShip(serverId, holderId))
  }

  /** Rejects when the server was asked and may have kept them. */
  async remove(ids: readonly number[]) {
    const { reachableId } = this
    if (reachableId !== null) await this.unlink(ids, reachableId)
  }

  /** Whether these values link exactly what is stored as linked. */
  isStored(values: FormValues) {
    const { missing, gone } = this.changesIn(values)
    return missing.length === 0 && gone.length === 0
  }

  /** For an entry that has just been saved. Rejects when the server may lack a link, or have one too many. */
  async save(values: FormValues) {
    const { holderId } = this
    if (holderId === null) {
      this.known = new Set(linkedEntryIds(this.viewModel, values))
      this.told = new Set(this.known)
      return
    }
    const { missing, gone } = this.changesIn(values)
    await this.unlink(gone, holderId)
    if (missing.length > 0) await this.link(missing, holderId, IEventService.addRelationShips)
  }

  /** Under which the server has the open entry. */
  private get holderId() {
    const { isNewEvent, queueId, eventId } = this.viewModel
    return isNewEvent || queueId !== null ? null : eventId
  }

  /** The same, while the server can be asked. */
  private get reachableId() {
    return this.sources.offline.isOfflineMode ? null : this.holderId
  }

  private changesIn(values: FormValues) {
    const ids = linkedEntryIds(this.viewModel, values)
    return {
      missing: ids.filter((id) => !this.known.has(id)),
      gone: [...this.told].filter((id) => !ids.includes(id)),
    }
  }

  private async tryLinking(ids: readonly number[], call: LinkingCall) {
    const { reachableId } = this
    if (reachableId === null) return
    try {
      await this.link(ids, reachableId, call)
    } catch (error) {
      logFailure('Linking entries', error)
    }
  }

  private async link(ids: readonly number[], holderId: number, call: LinkingCall) {
    await this.inTurn(async () => {
      const serverIds = await this.serverIdsOf(ids)
      for (const id of ids) this.told.add(id)
      await call(serverIds, holderId)
    })
    for (const id of ids) this.known.add(id)
  }

  private async unlink(ids: readonly number[], holderId: number) {
    const linked = ids.filter((id) => this.told.has(id))
    if (linked.length === 0) return
    for (const id of linked) this.known.delete(id)
    await this.inTurn(async () => IEventService.removeRelationShips(await this.serverIdsOf(linked), holderId))
    for (const id of linked) this.told.delete(id)
  }

  /** What was made without a connection goes by its id in the queue until it has been sent. */
  private async serverIdsOf(ids: readonly number[]) {
    const { queue } = this.sources
    await when(() => ids.every((id) => !queue.find(id) || queue.find(id)?.eventId))
    return ids.map((id) => queue.find(id)?.eventId ?? id)
  }

  private inTurn(call: () => Promise<unknown>) {
    const answer = this.newest.then(() => inTime(call(), PATIENCE, 'the server'))
    this.newest = answer.catch(() => {})
    return answer
  }
}
