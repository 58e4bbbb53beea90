import { makeAutoObservable } from 'mobx'

import {
  type EmbeddedEventValue,
  escapedName,
  type Field,
  type FormValues,
  isLinkedEntry,
  isList,
} from '@/forms/engine'
import type { ReadyForm } from '@/forms/entry'

type Records = readonly EmbeddedEventValue[]

/** What a linked entry was saved with, on a form of its own. */
interface SavedRecord {
  id: number
  values: FormValues
}

export const idsOf = (records: Records) => records.flatMap(({ eventId }) => eventId ?? [])

/**
 * The entries that a field of an open form links. A change is in the form at once, and on the server at once or with the
 * form's next save.
 */
export class EmbeddedEvents {
  readonly field: Field
  private readonly ready: Pick<ReadyForm, 'form' | 'links'>

  constructor(field: Field, ready: Pick<ReadyForm, 'form' | 'links'>) {
    this.field = field
    this.ready = ready
    makeAutoObservable<this, 'ready'>(this, { field: false, ready: false }, { autoBind: true })
  }

  get value(): Records {
    const held = this.ready.form.values[this.field.safeName]
    return isList(held) ? held.filter(isLinkedEntry) : []
  }

  /**
   * Links the selected entries, and no other. New ones must be among the found ones, which come first. Rejects when some
   * could not be unlinked: they are back then.
   */
  async linkSelected(selectedIds: readonly number[], foundEvents: Records) {
    const { value } = this
    const isSelected = ({ eventId }: EmbeddedEventValue) => eventId !== null && selectedIds.includes(eventId)
    const linkedIds = idsOf(value)
    const added = selectedIds.filter((id) => !linkedIds.includes(id))
    const removed = value.filter((record) => !isSelected(record))
    const found = added.length > 0 ? foundEvents.filter(isSelected) : []
    const foundIds = idsOf(found)
    if (added.length === 0 && removed.length === 0) return
    this.change([
      ...found,
      ...value.filter((record) => isSelected(record) && !foundIds.includes(Number(record.eventId))),
    ])
    const { links } = this.ready
    await Promise.all([this.removeLinks(removed, value), added.length > 0 && links.add(added)])
    this.noteStored()
  }

  /** Rejects when the entry could not be unlinked: it is back then. */
  async unlinkEvent(id: number) {
    const { value } = this
    const removed = value.filter(({ eventId }) => eventId === id)
    if (removed.length === 0) return
    this.change(value.filter((record) => !removed.includes(record)))
    await this.removeLinks(removed, value)
    this.noteStored()
  }

  /** Links an entry that was made for this. It goes to its place by date: the newest come first. */
  async addSaved({ id, values }: SavedRecord, by: Pick<EmbeddedEventValue, 'userId' | 'enteredByName'>) {
    const { value } = this
    const record = { eventId: id, ...by, ...this.shownOf(values) }
    const next = value.findIndex(({ eventDate }) => (eventDate ?? 0) < record.eventDate)
    this.change(value.toSpliced(next < 0 ? value.length : next, 0, record))
    await this.ready.links.addNew(id)
    this.noteStored()
  }

  /** A linked entry was changed on its own form. */
  updateSaved({ id, values }: SavedRecord) {
    const shown = this.shownOf(values)
    this.change(
      this.value
        .map((record) => (record.eventId === id ? { ...record, ...shown } : record))
        .toSorted((one, other) => (other.eventDate ?? 0) - (one.eventDate ?? 0)),
    )
    this.noteStored()
  }

  private shownOf({ __startTime: start, ...values }: FormValues) {
    const names = (this.field.fieldNames ?? []).map(escapedName)
    return {
      eventDate: Number(start) || Date.now(),
      values: Object.fromEntries(names.map((name) => [name, asValue(values[name])])),
    }
  }

  private change(value: Records) {
    this.ready.form.handleChange(this.field.safeName, value)
  }

  private async removeLinks(removed: Records, before: Records) {
    try {
      await this.ready.links.remove(idsOf(removed))
    } catch (error) {
      this.putBack(removed, before)
      throw error
    }
  }

  /** Each to where it stood, as far as others haven't changed since. */
  private putBack(removed: Records, before: Records) {
    const missing = removed.filter(({ eventId }) => this.value.every((record) => record.eventId !== eventId))
    this.change(missing.reduce((value, record) => value.toSpliced(before.indexOf(record), 0, record), this.value))
  }

  /** Nobody has to save what is stored already. */
  private noteStored() {
    const { form, links } = this.ready
    if (links.isStored(form.values)) form.keepAsStored(this.field.safeName)
  }
}

const asValue = (value: FormValues[string] | undefined) => (value instanceof Date ? null : (value ?? null))
