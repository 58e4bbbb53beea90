import { type EventJSON, type FormSchema, FormType, IEventService } from '@/api'
import { type EventForm, type EventRecord, type Field, klFormToSimpleJSON } from '@/forms/engine'
import { formatOfflineQueueEntryAsEvent, readInto } from '@/offline'

import { fullName } from '../fullName'
import { findSchema } from './findSchema'
import { type FormRequest, type FormSources, missing } from './formRequest'
import { readLinkedEntry } from './readLinkedEntry'

/** The stored entry, with the entries that it links. Without it the form must not open: saving would write blanks. */
export async function findEntry(
  request: FormRequest,
  stored: Promise<EventJSON | null | undefined>,
  selectedForm: EventForm,
  sources: FormSources,
) {
  const { eventId } = request
  const linkingFields = selectedForm.formFields.filter(({ isEmbeddedEvent }) => isEmbeddedEvent)
  const [entry, linked, schemas] = await Promise.all([
    eventId === undefined ? undefined : readEntry(eventId, request, stored, selectedForm, sources),
    linkingFields.length > 0 && eventId !== undefined ? readLinkedEntries(eventId, request, sources) : [],
    Promise.all(linkingFields.map(({ formId }) => findSchema(sources, FormType.EVENT, Number(formId)))),
  ])
  const values = linkingFields.flatMap((field, index) => readLinkedForm(field, schemas[index], linked, sources))
  if (!entry || linked.length === 0) return entry
  return { ...entry, values: { ...entry.values, ...Object.fromEntries(values) } }
}

async function readEntry(
  eventId: number,
  { isOfflineEntry }: FormRequest,
  stored: Promise<EventJSON | null | undefined>,
  selectedForm: EventForm,
  sources: FormSources,
): Promise<EventRecord> {
  const { queue, accounts } = sources
  let entry: EventRecord | null | undefined
  if (isOfflineEntry) {
    const queued = queue.getQueueItemFromId(eventId)
    entry = queued?.data ? readInto(selectedForm, queued).event : null
  } else {
    entry = selectedForm.read(await stored, accounts.currentAccount?.timezoneOffset)
  }
  if (!entry) throw missing(`The entry ${eventId} cannot be had`, sources)
  return entry
}

/** An entry that waits on this device knows itself which ones it links. Those that can't be had here stay linked. */
async function readLinkedEntries(
  eventId: number,
  { isOfflineEntry }: FormRequest,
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
