import {
  type EmbeddedEventValue,
  escapedName,
  type Field,
  type FormValues,
  isLinkedEntry,
  isList,
} from '@/forms/engine'
import type { ReadyForm } from '@/forms/entry'
import { observeFields } from '@/state'

type Records = readonly EmbeddedEventValue[]
type OpenedForm = Pick<ReadyForm, 'form' | 'links' | 'viewModel'>

/** What a linked entry was saved with, on a form of its own. */
interface SavedRecord {
  id: number
  values: FormValues
}

export const idsOf = (records: Records) => records.flatMap(({ eventId }) => eventId ?? [])

/** The entries that a field of an open form links. A change is in the form at once, and `links` sees to all else. */
export class EmbeddedEvents {
  readonly field: Field
  private readonly ready: OpenedForm

  constructor(field: Field, ready: OpenedForm) {
    this.field = field
    this.ready = ready
    observeFields(this, { except: ['field', 'ready'] })
  }

  get value() {
    return this.recordsAt(this.field.safeName)
  }

  /**
   * Links the selected entries, and no other. New ones must be among the found ones, which come first. Rejects when the
   * server refuses to unlink some: they are back then.
   */
  async linkSelected(selectedIds: readonly number[], foundEvents: Records) {
    const { value } = this
    const linkedIds = idsOf(value)
    const added = selectedIds.filter((id) => !linkedIds.includes(id))
    const removed = linkedIds.filter((id) => !selectedIds.includes(id))
    const found = foundEvents.filter(({ eventId }) => eventId !== null && selectedIds.includes(eventId))
    const foundIds = idsOf(found)
    const unlinked = this.unlink(removed)
    if (added.length > 0) {
      this.change([...found, ...this.value.filter(({ eventId }) => !foundIds.includes(Number(eventId)))])
      this.ready.links.add(added)
    }
    this.ready.links.keepAsStored()
    await unlinked
  }

  /** Rejects when the server refuses: the entry is back then. */
  unlinkEvent(id: number) {
    return this.unlink([id])
  }

  /**
   * An entry that was made to be linked, or one that is, has been saved on a form of its own. It goes to its place by date:
   * the newest come first.
   */
  takeSaved({ id, values }: SavedRecord, by: Pick<EmbeddedEventValue, 'userId' | 'enteredByName'>) {
    const { value } = this
    const shown = this.shownOf(values)
    const isLinked = value.some(({ eventId }) => eventId === id)
    const records = isLinked
      ? value.map((record) => (record.eventId === id ? { ...record, ...shown } : record))
      : [...value, { eventId: id, ...by, ...shown }]
    this.change(records.toSorted((one, other) => (other.eventDate ?? 0) - (one.eventDate ?? 0)))
    if (!isLinked) this.ready.links.add([id])
    this.ready.links.keepAsStored()
  }

  private shownOf({ __startTime: start, ...values }: FormValues) {
    const names = (this.field.fieldNames ?? []).map(escapedName)
    return {
      eventDate: Number(start) || Date.now(),
      values: Object.fromEntries(names.map((name) => [name, asValue(values[name])])),
    }
  }

  private recordsAt(key: string): Records {
    const held = this.ready.form.values[key]
    return isList(held) ? held.filter(isLinkedEntry) : []
  }

  private change(value: Records, key = this.field.safeName) {
    this.ready.form.handleChange(key, value)
  }

  /** The server knows one link, whatever fields list the entry. So it leaves all of them, or would be linked again. */
  private async unlink(ids: readonly number[]) {
    const isGone = ({ eventId }: EmbeddedEventValue) => eventId !== null && ids.includes(eventId)
    const lists = this.ready.viewModel.embeddedEventFieldNames
      .map((key) => ({ key, before: this.recordsAt(key) }))
      .filter(({ before }) => before.some(isGone))
    if (lists.length === 0) return
    for (const { key, before } of lists) {
      this.change(
        before.filter((record) => !isGone(record)),
        key,
      )
    }
    const { links } = this.ready
    const unlinked = links.remove(ids)
    links.keepAsStored()
    try {
      await unlinked
    } catch (error) {
      for (const { key, before } of lists) this.putBack(before.filter(isGone), before, key)
      links.keepAsStored()
      throw error
    }
  }

  /** Each to where it stood, as far as others haven't changed since. */
  private putBack(removed: Records, before: Records, key: string) {
    const now = this.recordsAt(key)
    const missing = removed.filter(({ eventId }) => now.every((record) => record.eventId !== eventId))
    this.change(
      missing.reduce((value, record) => value.toSpliced(before.indexOf(record), 0, record), now),
      key,
    )
  }
}

const asValue = (value: FormValues[string] | undefined) => (value instanceof Date ? null : (value ?? null))
