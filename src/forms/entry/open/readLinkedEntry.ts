import type { EventJSON } from '@/api'
import { type EmbeddedEventValue, type EntryField, escapedName } from '@/forms/engine'

import { getFormattedEventData } from './getFormattedEventData'

/** An entry as a field that links it holds it, with the given fields of its form; nothing for an entry without rows. */
export function readLinkedEntry(
  json: EventJSON,
  formFields: readonly EntryField[],
  offset: number | undefined,
): EmbeddedEventValue | undefined {
  const entry = getFormattedEventData(json, formFields, offset)
  if (!entry) return undefined
  return {
    eventId: Number(json.value.id),
    eventDate: entry.startTime.getTime(),
    userId: entry.userId,
    enteredByName: json.value.rows[0]?.['entered-by-user'] ?? null,
    values: Object.fromEntries(Object.entries(entry.values).map(([name, value]) => [escapedName(name), value])),
  }
}
