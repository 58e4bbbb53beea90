import type { EventJSON } from '@/api'
import { type EmbeddedEventValue, type EntryField, escapedName, getFormattedEventData } from '@/forms/engine'

interface Reading {
  /** Those of the entry's form that are shown. */
  formFields: readonly EntryField[]
  offset: number | undefined
  /** Whoever entered it. Only some answers of the server give the name. */
  nameOf: (userId: number) => string | undefined
}

/** An entry as a field that links it holds it; nothing for an entry without rows. */
export function readLinkedEntry(
  json: EventJSON,
  { formFields, offset, nameOf }: Reading,
): EmbeddedEventValue | undefined {
  const entry = getFormattedEventData(json, formFields, offset)
  if (!entry) return undefined
  return {
    eventId: Number(json.value.id),
    eventDate: entry.startTime.getTime(),
    userId: entry.userId,
    enteredByName: json.value.rows[0]?.['entered-by-user'] ?? nameOf(entry.enteredBy) ?? null,
    values: Object.fromEntries(Object.entries(entry.values).map(([name, value]) => [escapedName(name), value])),
  }
}
