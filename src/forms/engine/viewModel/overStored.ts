import { compareStructural } from 'mobx'

import { asTyped } from '../entryFormat'
import { escapedName, unescapedName } from '../escapedName'
import { Event, type EventRecord } from '../Event'
import type { EventForm } from '../EventForm'
import { mergeChanges } from '../mergeChanges'
import type { SentNote } from './SentEntries'

interface StoredEntry {
  form: EventForm
  /** The server's time offset, in milliseconds. */
  offset: number | undefined
  /** When the event was typed. */
  typedAt: number
}

/**
 * The event with what others have changed in the server's entry since it was last sent from here. Nothing where that leaves
 * the entry as it is: to write it once more would make their change look newer than what is typed here meanwhile.
 */
export async function overStored(
  event: Event,
  note: SentNote,
  { form, offset, typedAt }: StoredEntry,
): Promise<Event | null> {
  const isOwn = ({ userId }: EventRecord) => userId === event.userId
  const before = note.arrived.find(isOwn)
  if (event.id <= 0 || !before) return event
  const stored = await form.readStored(event.id, offset)
  if (!stored) return event

  const valuesOf = (version: EventRecord) => asFormValues(form.read(form.write(version)) ?? version)
  const taken = mergeChanges(form, {
    before: valuesOf(before),
    here: [...note.corrections.filter(isOwn), event].map(valuesOf),
    there: asFormValues(stored),
    isNewer: typedAt > stored.updatedAt.getTime(),
  })
  const { __startTime: startTime, __finishTime: finishTime, ...values } = taken
  if (Object.keys(taken).length === 0) return event
  // What comes from the server is told by the clocks of this place.
  const placed = { ...asTyped(event, form.formFields), minutesBehindUTC: undefined }
  const names = Object.entries(values).map(([key, value]) => [unescapedName(key), value])
  const merged = new Event({
    ...placed,
    ...(startTime instanceof Date && { startTime }),
    ...(finishTime instanceof Date && { finishTime }),
    values: { ...placed.values, ...Object.fromEntries(names) },
  })
  const isThere = merged.locked === stored.locked && compareStructural(valuesOf(merged), asFormValues(stored))
  return isThere ? null : merged
}

export const asFormValues = ({ startTime, finishTime, values }: EventRecord) => ({
  ...Object.fromEntries(Object.entries(values).map(([name, value]) => [escapedName(name), value])),
  __startTime: startTime,
  __finishTime: finishTime,
})
