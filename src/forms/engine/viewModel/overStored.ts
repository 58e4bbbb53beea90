import { compareStructural } from 'mobx'

import { asTyped } from '../entryFormat'
import { escapedName, unescapedName } from '../escapedName'
import { Event, type EventRecord } from '../Event'
import type { EventForm } from '../EventForm'
import { mergeChanges } from '../mergeChanges'
import { isLockedByOthers } from './locks'
import type { Barrier, SentNote } from './SentEntries'

interface StoredEntry {
  form: EventForm
  /** The server's time offset, in milliseconds. */
  offset: number | undefined
  /** When the event was typed. */
  typedAt: number
  /** Gives the event with what follows from its values. */
  recalculate: (event: Event) => Promise<Event>
}

/**
 * The entry as the server has it, with what has been changed here since it was last sent. Nothing where that leaves it as it
 * is: to write it once more would make others' changes look newer than what is typed here meanwhile.
 */
export async function overStored(
  event: Event,
  note: SentNote,
  { form, offset, typedAt, recalculate }: StoredEntry,
): Promise<Event | Barrier | null> {
  if (event.id <= 0) return event
  const stored = await form.readStored(event.id, offset)
  if (!stored) return 'gone'
  const isOwn = ({ userId }: EventRecord) => userId === event.userId
  const sent = [...note.arrived, ...note.corrections].filter(isOwn)
  // Where nobody knows what was sent, all that differs was changed here.
  if (isLockedByOthers(stored, sent.length > 0 ? sent : [event], form.settings)) return 'locked'

  const valuesOf = (version: EventRecord) => asFormValues(form.read(form.write(version)) ?? version)
  const there = asFormValues(stored)
  const [before = there, ...since] = sent.map(valuesOf)
  const isNewer = (time: number) => time > stored.updatedAt.getTime()
  const newerCount = [...sent.slice(1).map(({ updatedAt }) => Number(updatedAt)), typedAt].filter(isNewer).length
  const taken = mergeChanges(form, { before, here: [...since, valuesOf(event)], there, newerCount })
  const { __startTime, __finishTime, ...values } = taken
  // What comes from the server is told by the clocks of this place.
  const { startTime, finishTime, values: typed } = asTyped(event, form.formFields)
  const names = Object.entries(values).map(([key, value]) => [unescapedName(key), value])
  // They follow from linked entries, which others may have added. What can't be worked out stays as the server has it.
  const summaries = form.formFields
    .filter(({ formItemType }) => formItemType === 'Related Event Summary')
    .map(({ name }) => [name, stored.values[name] ?? null])
  const laidOver = new Event({
    ...stored,
    startTime: __startTime instanceof Date ? __startTime : startTime,
    finishTime: __finishTime instanceof Date ? __finishTime : finishTime,
    locked: stored.locked || (event.locked && !sent[0]?.locked),
    values: { ...typed, ...Object.fromEntries(names), ...Object.fromEntries(summaries) },
  })
  const hasTaken =
    Object.keys(taken).length > 0 || summaries.length > 0 || !compareStructural(event.unread, stored.unread)
  const merged = hasTaken ? await recalculate(laidOver) : laidOver
  const isThere = merged.locked === stored.locked && compareStructural(valuesOf(merged), there)
  return isThere ? null : merged
}

export const asFormValues = ({ startTime, finishTime, values }: EventRecord) => ({
  ...Object.fromEntries(Object.entries(values).map(([name, value]) => [escapedName(name), value])),
  __startTime: startTime,
  __finishTime: finishTime,
})
