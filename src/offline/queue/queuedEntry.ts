import { type EventJSON, type FormSchema, kelvoraAPI, withNumbers } from '@/api'
import {
  asTyped,
  carryOver,
  convertFormToKey,
  type EntryToQueue,
  Event,
  EventForm,
  type EventRecord,
  type Form,
  klFormToSimpleJSON,
  NOTHING_SENT,
  noteTyped,
  type SentNote,
  toKLJSON,
} from '@/forms/engine'
import { i18n } from '@/i18n'
import type { OfflineQueueEntry } from '@/storage'

import { Unsendable } from './Unsendable'

/** The record of an entry that is kept. What is known of an earlier one's way to the server goes on with it. */
export function toQueuedEntry(
  { sent, ...entry }: EntryToQueue,
  id: number,
  former: OfflineQueueEntry | undefined,
): OfflineQueueEntry {
  const { eventValues } = entry
  const queued: OfflineQueueEntry = { ...whatHolds(former), ...describe(entry, former), id }
  const known = former ? knownOf(former, queued) : NOTHING_SENT
  const ids = new Map([...sent.ids, ...known.ids])
  if (eventValues.id > 0) ids.set(eventValues.userId, eventValues.id)
  const unproven = [...known.unproven, ...sent.unproven].filter(({ userId }) => !ids.has(userId))
  const { arrived, corrections } = former ? known : sent
  const otherIds = new Set([...known.otherIds, ...sent.otherIds])
  return { ...queued, ...writeNote(queued, { ids, unproven, arrived, corrections, otherIds }) }
}

/** With what it held until somebody has changed something else in it. */
function knownOf(former: OfflineQueueEntry, queued: OfflineQueueEntry) {
  const note = readNote({ ...former, data: queued.data })
  const wasSent = note.ids.size > 0 || note.unproven.length > 0
  if (!former.data || !wasSent) return note
  return noteTyped(note, splitEntry(former), kelvoraAPI.toServerClock(former.updated))
}

const describe = (
  { eventValues, formSchema, ...entry }: Omit<EntryToQueue, 'sent'>,
  former: OfflineQueueEntry | undefined,
  now = Date.now(),
) => ({
  data: JSON.stringify(eventValues),
  isEmbeddedEvent: entry.isEmbeddedEvent,
  // What an entry links that is here already is noted whenever it changes (`link` of `EntryQueue`).
  embeddedEventIds: former?.embeddedEventIds ?? entry.embeddedEventIds,
  formSchema: JSON.stringify(formSchema),
  formId: formSchema.id ?? null,
  formName: formSchema.name,
  formIcon: formSchema.properties?.['category-icon'] ?? '',
  formNameTranslationKey: { key: convertFormToKey(formSchema.name), default: formSchema.name },
  isGroupEntry: entry.isGroupEntry,
  groupUserIds: entry.groupUserIds,
  ...(entry.athletes && { athletes: entry.athletes }),
  created: former?.created ?? now,
  updated: now,
  synced: false,
})

type Described = 'id' | keyof ReturnType<typeof describe> | keyof ReturnType<typeof writeNote>

/** Whether the rest of what is known of an entry still holds once its user has saved it anew. */
const HOLDS: Record<Exclude<keyof OfflineQueueEntry, Described>, boolean> = {
  error: false,
  errorReason: false,
  goneUserIds: false,
  isSentTextUnknown: true,
  missingFile: false,
  rawFormSchema: false,
  refused: false,
  removedFiles: false,
  sentFiles: true,
  similarIds: false,
}

const whatHolds = (former: OfflineQueueEntry | undefined): Partial<OfflineQueueEntry> =>
  Object.fromEntries(Object.entries(former ?? {}).filter(([name]) => Object(HOLDS)[name]))

/** The entry as it was typed. That of a group holds a list with a value for each athlete under every name. */
export function readEvent({ data }: Pick<OfflineQueueEntry, 'data'>) {
  return new Event(parse(data))
}

/** Whom the entry is about. */
export function userIdsOf({ data, isGroupEntry, groupUserIds }: OfflineQueueEntry): readonly number[] {
  return isGroupEntry ? groupUserIds : [parse(data).userId]
}

/** One entry for each person that it is about. */
export function splitEntry(entry: OfflineQueueEntry) {
  const event = readEvent(entry)
  if (!entry.isGroupEntry) return [event]
  return entry.groupUserIds.map((userId, index) => {
    const values = Object.entries(event.values).map(([name, value]) => [
      name,
      Array.isArray(value) ? (value[index] ?? null) : value,
    ])
    return event.with({ userId, values: Object.fromEntries(values) })
  })
}

export const readForm = ({ formSchema }: Pick<OfflineQueueEntry, 'formSchema'>): FormSchema => parse(formSchema)

/**
 * The entry as a form holds it that may have changed since, typed by the clocks of this place from here on, and what has no
 * place in that form.
 */
export function readInto(form: Form, entry: OfflineQueueEntry) {
  const before = openFormOf(entry)
  const typed = asTyped(readEvent(entry), before.formFields)
  const blank = Object.fromEntries(form.formFields.map(({ name }) => [name, null]))
  const { carried, formerAnswers } = carryOver(typed.values, before, form)
  const event: EventRecord = {
    ...typed,
    updatedAt: new Date(kelvoraAPI.toServerClock(entry.updated)),
    values: { ...blank, ...carried },
    minutesBehindUTC: undefined,
  }
  return { event, formerAnswers }
}

export const openFormOf = (entry: OfflineQueueEntry) => new EventForm(klFormToSimpleJSON(readForm(entry)))

function parse(text: string | null) {
  try {
    return withNumbers(JSON.parse(text ?? ''))
  } catch {
    throw new Unsendable(i18n.t('errors.entry-damaged'))
  }
}

/** What is known of the entry's way to the server. */
export function readNote(entry: OfflineQueueEntry): SentNote {
  const { eventId, eventIds, isGroupEntry, unproven = [], arrived = [], corrections = [], otherIds } = entry
  const serverIds = isGroupEntry ? (eventIds ?? []) : [eventId]
  const ids = new Map<number, number>()
  for (const [index, userId] of userIdsOf(entry).entries()) {
    const id = serverIds[index]
    if (id) ids.set(userId, id)
  }
  return {
    ids,
    unproven: unproven.map(readText),
    arrived: arrived.map(readText),
    corrections: corrections.map(readText),
    otherIds: new Set(otherIds),
  }
}

export function writeNote(entry: OfflineQueueEntry, { ids, unproven, arrived, corrections, otherIds }: SentNote) {
  const eventIds = userIdsOf(entry).map((userId) => ids.get(userId) ?? null)
  const eventId = eventIds.find((id) => id !== null)
  return {
    ...(eventId && { eventId, ...(entry.isGroupEntry && { eventIds }) }),
    unproven: writeTexts(unproven),
    arrived: writeTexts(arrived),
    corrections: writeTexts(corrections),
    otherIds: [...otherIds],
  }
}

const readText = (data: string) => readEvent({ data })
const writeTexts = (events: readonly EventRecord[]) => [...new Set(events.map((event) => JSON.stringify(event)))]

/** As the server would give it, for lists of linked entries. There it goes by its id in the queue. */
export function formatOfflineQueueEntryAsEvent(entry: OfflineQueueEntry, offset = 0): EventJSON {
  const { formFields } = openFormOf(entry)
  const event = readEvent(entry).with({ id: entry.id })
  const { type, value } = toKLJSON({ event, formFields }, { updateEnteredOnTime: true })
  const onSite = (time: unknown) => Number(time) + offset
  return { type, value: { ...value, startTime: onSite(value.startTime), finishTime: onSite(value.finishTime) } }
}
