import { type EventJSON, type FormSchema, FormType, IEventService } from '@/api'
import {
  asTyped,
  Event,
  type EventForm,
  type EventRecord,
  type EventSnapshot,
  type Field,
  klFormToSimpleJSON,
} from '@/forms/engine'
import { formatOfflineQueueEntryAsEvent, readInto } from '@/offline'

import { fullName } from '../fullName'
import type { LocatedRequest } from './askAtOnce'
import { findSchema } from './findSchema'
import { ENTRY_GONE, type FormRequest, type FormSources, missing } from './formRequest'
import { readLinkedEntry } from './readLinkedEntry'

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
    findLinks(selectedForm, sources, async () =>
      eventId === undefined || left ? [] : readLinkedEntries(eventId, request, sources),
    ),
  ])
  return entry && { ...entry, values: { ...entry.values, ...links } }
}

/** What the fields hold that link entries, by their names. They learn of the forms of those. */
async function findLinks(selectedForm: EventForm, sources: FormSources, readLinked: () => Promise<EventJSON[]>) {
  const linkingFields = selectedForm.formFields.filter(({ isEmbeddedEvent }) => isEmbeddedEvent)
  if (linkingFields.length === 0) return {}
  const [linked, schemas] = await Promise.all([
    readLinked(),
    Promise.all(linkingFields.map(({ formId }) => findSchema(sources, FormType.EVENT, Number(formId)))),
  ])
  const values = linkingFields.flatMap((field, index) => readLinkedForm(field, schemas[index], linked, sources))
  return linked.length === 0 ? {} : Object.fromEntries(values)
}

/** The same for an entry on its way from the queue to the server. Others may have linked some there, too. */
export const findAllLinks = (eventId: number, selectedForm: EventForm, sources: FormSources) =>
  findLinks(selectedForm, sources, async () => {
    const there = (await IEventService.getSummariesOfIncomingRelatedEvents(eventId)) ?? []
    const queued = sources.queue.getQueueItemFromId(eventId)
    if (!queued) return there
    const here = await readLinkedEntries(queued.id, { isOfflineEntry: true }, sources)
    const { embeddedEventIds, linkedEventIds = [], toldEventIds = linkedEventIds } = queued
    const known = new Set([...embeddedEventIds, ...toldEventIds])
    return [...here, ...there.filter(({ value }) => !known.has(Number(value.id)))]
  })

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

/** It holds the entries that it links, too. */
export function readLeftEntry(left: EventSnapshot, { formFields }: EventForm): EventRecord {
  const blank = Object.fromEntries(formFields.map(({ name }) => [name, null]))
  const typed = asTyped(new Event(left), formFields)
  return { ...typed, values: { ...blank, ...typed.values }, minutesBehindUTC: undefined }
}

/** An entry that waits on this device knows itself which ones it links. Those that can't be had here stay linked. */
async function readLinkedEntries(
  eventId: number,
  { isOfflineEntry }: Pick<FormRequest, 'isOfflineEntry'>,
  { accounts, offline, queue }: FormSources,
): Promise<EventJSON[]> {
  if (!isOfflineEntry) return (await IEventService.getSummariesOfIncomingRelatedEvents(eventId)) ?? []
  const readLinked = async (id: number) => {
    const queued = queue.find(id)
    if (queued?.data) return formatOfflineQueueEntryAsEvent(queued, accounts.currentAccount?.timezoneOffset)
    const sent = offline.isOfflineMode ? null : await IEventService.findById(queued?.eventId ?? id)
    if (sent) sent.value.id = id
    return sent ?? []
  }
  const ids = queue.getQueueItemFromId(eventId)?.embeddedEventIds ?? []
  return (await Promise.all(ids.map(readLinked))).flat()
}

/** Tells a field about the form that it links, and gives its value: the linked entries of that form. */
function readLinkedForm(
  field: Field,
  schema: FormSchema | null | undefined,
  linked: readonly EventJSON[],
  sources: FormSources,
) {
  if (!schema) {
    field.setEmbeddedFormSchema({ formIsReadOnly: true })
    return []
  }
  const { name, properties, sections } = klFormToSimpleJSON(schema)
  const formFields = sections
    .flatMap(({ fields }) => fields ?? [])
    .filter((linkedField) => field.fieldNames?.includes(linkedField.name))
  field.setEmbeddedFormSchema({
    formName: name,
    properties: properties ?? null,
    formFields,
    formIsReadOnly: false,
  })

  const { user } = sources.user
  const reading = {
    formFields,
    offset: sources.accounts.currentAccount?.timezoneOffset,
    nameOf: (id: number) => (id === user?.id ? fullName(user) : undefined),
  }
  const entries = linked
    .filter(({ value }) => Number(value.formId) === Number(field.formId))
    .flatMap((summary) => readLinkedEntry(summary, reading) ?? [])
  return [[field.name, entries] as const]
}
