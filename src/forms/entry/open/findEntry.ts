import type { EventJSON } from '@/api'
import { asTyped, Event, type EventForm, type EventRecord } from '@/forms/engine'
import { readInto } from '@/offline'

import type { LeftEntry, LocatedRequest } from './askAtOnce'
import { findLinks } from './findLinks'
import { ENTRY_GONE, type FormSources, missing } from './formRequest'

/** The stored entry, with the entries that it links. Without it the form must not open: saving would write blanks. */
export async function findEntry(
  request: LocatedRequest,
  stored: Promise<EventJSON | null | undefined>,
  selectedForm: EventForm,
  sources: FormSources,
) {
  const { eventId, left } = request
  const [entry, links] = await Promise.all([
    eventId === undefined ? undefined : readEntry(eventId, request, stored, selectedForm, sources),
    findLinks(left ? undefined : eventId, selectedForm, sources),
  ])
  return entry && { ...entry, values: { ...entry.values, ...links } }
}

async function readEntry(
  eventId: number,
  { isOfflineEntry, left, waiting }: LocatedRequest,
  stored: Promise<EventJSON | null | undefined>,
  selectedForm: EventForm,
  sources: FormSources,
): Promise<EventRecord> {
  // It may have waited here as it was left, and be on the server since.
  if (left) return { ...readLeftEntry(left, selectedForm), ...(!isOfflineEntry && { id: eventId }) }
  const { accounts } = sources
  let entry: EventRecord | null | undefined
  if (isOfflineEntry) {
    entry = waiting?.data ? readInto(selectedForm, waiting).event : null
  } else {
    const json = await stored
    if (json === null) throw ENTRY_GONE
    entry = selectedForm.read(json, accounts.currentAccount?.timezoneOffset)
  }
  if (!entry) throw missing(`The entry ${eventId} cannot be had`, sources)
  return entry
}

/** It holds the entries that it links, too. What has changed in those was noted at once, and is no change of the form. */
export function readLeftEntry({ before, held }: LeftEntry, { formFields }: EventForm): EventRecord {
  const blank = Object.fromEntries(formFields.map(({ name }) => [name, null]))
  const linking = formFields.filter(({ isEmbeddedEvent }) => isEmbeddedEvent)
  const links = Object.fromEntries(linking.map(({ name }) => [name, held.values[name] ?? null]))
  const typed = asTyped(new Event({ ...before, values: { ...before.values, ...links } }), formFields)
  return { ...typed, values: { ...blank, ...typed.values }, minutesBehindUTC: undefined }
}
