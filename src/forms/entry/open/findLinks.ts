import { type EventJSON, FormType, IEventService, isRefusal, logFailure } from '@/api'
import { type EmbeddedEventValue, type EventForm, type Field, findStored, klFormToSimpleJSON } from '@/forms/engine'
import { fullName } from '@/groups'
import { formatOfflineQueueEntryAsEvent } from '@/offline'

import { findSchema } from './findSchema'
import type { FormSources } from './formRequest'
import { readLinkedEntry } from './readLinkedEntry'

interface Linked {
  entries: readonly EventJSON[]
  /** Whether these are all. */
  isComplete: boolean
}

const NONE: Linked = { entries: [], isComplete: true }

/**
 * What the fields hold that link entries, by their names. They learn of the forms of those. An entry opens without what its
 * user may not read of others; what sums those up then stays as it is.
 */
export async function findLinks(holderId: number | undefined, selectedForm: EventForm, sources: FormSources) {
  const fields = linkingFieldsOf(selectedForm)
  if (fields.length === 0) return {}
  const [linked] = await Promise.all([
    holderId === undefined ? NONE : findLinked(holderId, sources),
    ...fields.map((field) => findLinkedForm(field, sources)),
  ])
  return valuesOf(fields, linked, sources)
}

/** The same for a form that is open already: others may have linked some since. */
export async function findLinksAnew(holderId: number, selectedForm: EventForm, sources: FormSources) {
  const fields = linkingFieldsOf(selectedForm)
  return fields.length === 0 ? {} : valuesOf(fields, await findLinked(holderId, sources), sources)
}

const linkingFieldsOf = ({ formFields }: EventForm) => formFields.filter(({ isEmbeddedEvent }) => isEmbeddedEvent)

/** Those that the server says, and what it's still to be told. Without it, an entry that waits here knows what it links. */
async function findLinked(holderId: number, sources: FormSources): Promise<Linked> {
  const { offline, queue } = sources
  const waiting = queue.getQueueItemFromId(holderId)
  const storedId = waiting ? waiting.eventId : holderId
  const { notes } = queue.links
  const isAsked = storedId !== undefined && !offline.isOfflineMode
  const stored = isAsked ? await unlessRefused(askForLinked(storedId)) : undefined
  const knownIds = stored?.map(({ value }) => Number(value.id)) ?? waiting?.embeddedEventIds ?? []
  const find = async (id: number) =>
    readHere(id, sources) ?? stored?.find(({ value }) => Number(value.id) === id) ?? readThere(id, sources)
  const entries = await Promise.all(queue.links.linkedBy(holderId, knownIds, notes).map(find))
  return {
    entries: entries.filter((entry) => entry !== null && entry !== undefined),
    isComplete: (stored !== undefined || !isAsked) && !entries.includes(undefined),
  }
}

const askForLinked = async (id: number) => (await IEventService.getSummariesOfIncomingRelatedEvents(id)) ?? []

/** One that waits here is newer than what the server has of it. */
function readHere(id: number, { accounts, queue }: FormSources) {
  const waiting = queue.getQueueItemFromId(id)
  if (!waiting?.data || waiting.isGroupEntry) return undefined
  const entry = formatOfflineQueueEntryAsEvent(waiting, accounts.currentAccount?.timezoneOffset)
  return { ...entry, value: { ...entry.value, id } }
}

/** Null for one that has been deleted, and nothing for one that can't be had. */
async function readThere(id: number, { offline, queue }: FormSources): Promise<EventJSON | null | undefined> {
  if (offline.isOfflineMode) return undefined
  const entry = await unlessRefused(findStored(queue.idThere(id)))
  return entry && { ...entry, value: { ...entry.value, id } }
}

/** Nothing for what the server refuses. Other failures pass by, and another try may bring everything. */
async function unlessRefused<Answer>(answer: Promise<Answer>) {
  try {
    return await answer
  } catch (error) {
    if (!isRefusal(error)) throw error
    logFailure('Linked entries', error)
    return undefined
  }
}

/** Not every user may see it. */
async function findLinkedForm(field: Field, sources: FormSources) {
  const schema = await unlessRefused(findSchema(sources, FormType.EVENT, Number(field.formId)))
  if (!schema) {
    field.setEmbeddedFormSchema({ formIsReadOnly: true })
    return
  }
  const { name, properties, sections } = klFormToSimpleJSON(schema)
  field.setEmbeddedFormSchema({
    formName: name,
    properties: properties ?? null,
    formFields: sections
      .flatMap(({ fields }) => fields ?? [])
      .filter((linkedField) => field.fieldNames?.includes(linkedField.name)),
    formIsReadOnly: false,
  })
}

function valuesOf(fields: readonly Field[], { entries, isComplete }: Linked, sources: FormSources) {
  const { user } = sources.user
  const values: Record<string, EmbeddedEventValue[]> = {}
  for (const field of fields) {
    const formFields = field.embeddedFormSchema?.formFields
    const own = entries.filter(({ value }) => Number(value.formId) === Number(field.formId))
    field.setLacksLinkedEntries(!isComplete || (!formFields && own.length > 0))
    if (!formFields) continue
    const reading = {
      formFields,
      offset: sources.accounts.currentAccount?.timezoneOffset,
      nameOf: (id: number) => (id === user?.id ? fullName(user) : undefined),
    }
    values[field.name] = own.flatMap((entry) => readLinkedEntry(entry, reading) ?? [])
  }
  return values
}
