import { reaction } from 'mobx'

import { inTime, logFailure, PATIENCE } from '@/api'
import { type FormValues, type FormViewModel, linkedEntryIds } from '@/forms/engine'
import type { EntryQueue } from '@/offline'

import type { FormState } from '../values'
import { findLinksAnew } from './findLinks'
import type { FormSources } from './formRequest'

/**
 * Which entries the open one links. Once it is stored, here or on the server, a change is noted at once, whether or not the
 * form is saved, and the server learns it as soon as it can. What a new entry links is in its form until then.
 */
export class EntryLinks {
  /** Under which its links are noted. */
  private notedFor: number | null
  private readonly viewModel: FormViewModel
  private readonly form: FormState
  private readonly sources: FormSources
  /** Whose entry it is: a late answer can come when somebody else is at work. */
  private readonly account: EntryQueue['account']

  constructor(viewModel: FormViewModel, form: FormState, sources: FormSources) {
    this.viewModel = viewModel
    this.form = form
    this.sources = sources
    this.account = sources.queue.account
    this.notedFor = this.holderId
  }

  /** The open entry is a new one from now on: the server has no links of it. */
  startAnew() {
    this.notedFor = null
    for (const field of this.viewModel.selectedForm.formFields) field.setLacksLinkedEntries(false)
  }

  add(ids: readonly number[]) {
    this.note(ids, true)
    void this.tell()
  }

  /** Rejects when the server refuses: they are still linked then. */
  async remove(ids: readonly number[]) {
    this.note(ids, false)
    const refusal = await this.tell(ids)
    if (refusal === undefined) return
    this.note(ids, true)
    throw refusal
  }

  /**
   * Notes what a new entry links as soon as the server is known to have that, until the returned function is called. The app
   * may end before the save does.
   */
  follow() {
    return reaction(
      () => this.holderId,
      () => this.noteOwn(),
    )
  }

  /** For an entry that has just been stored. Rejects when the server refuses some of its links. */
  async save() {
    // The form may have left the screen.
    this.noteOwn()
    const refusal = await this.tell()
    if (refusal !== undefined) throw refusal
  }

  /** Nobody has to save what is noted already. */
  keepAsStored() {
    if (this.notedFor === null) return
    for (const key of this.viewModel.embeddedEventFieldNames) this.form.keepAsStored(key)
  }

  /** What the fields hold by now, by form key, where the server has the entry: others may have linked some, too. */
  async findAnew(): Promise<Partial<FormValues>> {
    const { form, notedFor, sources, viewModel } = this
    const { embeddedEventFieldNames, queueId, selectedForm } = viewModel
    if (notedFor === null || queueId !== null || embeddedEventFieldNames.length === 0) return {}
    const before = form.all
    const found = await inTime(findLinksAnew(notedFor, selectedForm, sources), PATIENCE, 'the server')
    const fields = selectedForm.formFields.filter(
      // What was linked here meanwhile is newer.
      ({ isEmbeddedEvent, lacksLinkedEntries, safeName }) =>
        isEmbeddedEvent && !lacksLinkedEntries && form.all[safeName] === before[safeName],
    )
    return Object.fromEntries(fields.map(({ name, safeName }) => [safeName, found[name] ?? null]))
  }

  private get holderId() {
    const { eventId, isNewEvent, params, queueId, sentEntries, userId } = this.viewModel
    if (!isNewEvent) return eventId
    // One that is new here can be there without an answer.
    return params.isGroupEntry || queueId !== null ? null : (sentEntries.note.ids.get(userId) ?? null)
  }

  private noteOwn() {
    const { holderId } = this
    if (holderId === null || this.notedFor === holderId) return
    this.notedFor = holderId
    // Others may have been added while it was on its way.
    this.note(linkedEntryIds(this.viewModel, this.form.all), true)
  }

  private note(ids: readonly number[], areLinked: boolean) {
    if (this.notedFor === null || ids.length === 0) return
    try {
      this.sources.queue.link(this.notedFor, ids, areLinked, this.account)
    } catch (error) {
      // The device is full. The server learns it all the same.
      logFailure('Noting the links of an entry that waits here', error)
    }
  }

  /** Gives what the server has against these links of the entry, or against any of them. Without an answer they stay noted. */
  private async tell(ids?: readonly number[]): Promise<unknown> {
    const { offline, queue } = this.sources
    if (this.notedFor === null || offline.isOfflineMode || queue.account?.id !== this.account?.id) return undefined
    try {
      const refused = await inTime(queue.links.tell(), PATIENCE, 'the server')
      const own = refused.find(
        ({ note }) =>
          queue.links.isSame(note.holderId, this.notedFor ?? -1) &&
          (!ids || ids.some((id) => queue.links.isSame(id, note.linkedId))),
      )
      return own?.refusal
    } catch (error) {
      logFailure('Linking entries', error)
      return undefined
    }
  }
}
