import {
  type EventJSON,
  FormType,
  type FormSchema,
  IEventService,
  IPersonService,
  logFailure,
  type UserRecord,
} from '@/api'
import {
  convertFormToKey,
  createFormViewModel,
  createTranslatorFunction,
  EventForm,
  type EventRecord,
  type Field,
  type FormViewModel,
  getFormattedEventData,
  klFormToSimpleJSON,
} from '@/forms/engine'
import { i18n } from '@/i18n'
import type { FormViewParams } from '@/navigation'
import { type EntryQueue, formatOfflineQueueEntryAsEvent, type OfflineForms, readEvent, readForm } from '@/offline'
import type { SavedAccount } from '@/storage'
import type { UploadStore } from '@/uploads'

import { fullName } from '../fullName'
import { readLinkedEntry } from './readLinkedEntry'
import { runReport } from './runReport'

/** Which form is opened, for whom, and whether with an entry. */
export interface FormRequest {
  formId: number
  formType: FormType
  formIsReadOnly: boolean
  /** Whom the entry is about. Without it, whom the stored entry is about, or the signed-in user. */
  userId?: number | undefined
  userIds?: readonly number[] | undefined
  /** Of a stored entry; with `isOfflineEntry`, its id in the offline queue. */
  eventId?: number | undefined
  /** The start of a new entry. */
  incomingDate?: Date | number | undefined
  /** The screen that opened the form, and to which a save leads back. */
  clickedThroughFrom?: FormViewParams['clickedThroughFrom'] | undefined
  isOfflineEntry: boolean
}

export interface FormSources {
  readonly user: {
    readonly user: UserRecord | null
    readonly isAthlete: boolean
    readonly isCoach: boolean
    readonly restrictionPolicies: readonly number[]
    readonly applicationId: number | null
    getApiV1Token(): string | null
  }
  readonly accounts: { readonly currentAccount: Pick<SavedAccount, 'timezoneOffset' | 'preferredDateFormat'> | null }
  readonly offline: { readonly isOfflineMode: boolean }
  readonly offlineForms: Pick<
    OfflineForms,
    'fetchFileFromCachedFiles' | 'getAthleteFromOfflineGroup' | 'getAthletesFromOfflineGroup' | 'getOfflineForm'
  >
  readonly queue: EntryQueue
  readonly uploads: UploadStore
  readonly forms: {
    getFormById: (type: FormType, id: number) => Promise<FormSchema | null | undefined>
  }
}

export const isGroupEntry = ({ userIds }: Pick<FormRequest, 'userIds'>) => (userIds?.length ?? 0) > 1

/** Gets together all that an entry needs. Rejects when any of it is missing: a form with gaps would save them. */
export async function loadForm(given: FormRequest, sources: FormSources, onNamed: (name: string) => void) {
  const request = await findWhereItWaits(given, sources)
  const { formId, formType, userIds, eventId, isOfflineEntry } = request
  const { user, isAthlete, isCoach, applicationId } = sources.user
  if (!user) throw new Error('Nobody is signed in')

  const formSchema = findQueuedForm(request, sources) ?? (await findSchema(sources, formType, formId))
  if (!formSchema) throw missing(`Failed to fetch form schema for form ID ${formId}`, sources)
  const selectedForm = new EventForm(klFormToSimpleJSON(formSchema), {
    userAnAthlete: isAthlete,
    userACoach: isCoach,
    isWritable: !request.formIsReadOnly,
  })
  const { name } = selectedForm
  onNamed(createTranslatorFunction(i18n)({ key: convertFormToKey(name), default: name }))

  const isGroup = isGroupEntry(request)
  const reportFields = selectedForm.formFields.filter(({ isEmbeddedReport }) => isEmbeddedReport)
  const entry = findEntry(request, sources, selectedForm)
  const userId = request.userId ?? (await entry)?.userId ?? user.id
  const [formattedEvent, eventIsAboutUser, athletes] = await Promise.all([
    entry,
    isGroup ? user : findPerson(userId, user, sources),
    isGroup && userIds ? findAthletes(userIds, sources) : [],
    ...reportFields.map((field) => findReport(field, userId, sources)),
  ])

  const viewModel = await createFormViewModel({
    formSchema,
    enteredById: user.id,
    eventFormModel: selectedForm,
    eventIsAboutUser,
    formattedEvent,
    restrictionPolicies: sources.user.restrictionPolicies,
    userId,
    userIds,
    isGroupEntry: isGroup,
    formId,
    eventId,
    applicationId: applicationId ?? -1,
    user,
    isOfflineEntry,
    translations: findTranslations(request, sources),
    dateFormat: sources.accounts.currentAccount?.preferredDateFormat,
  })
  viewModel.setMultipleUsersDetails(athletes)
  await Promise.all([
    !sources.offline.isOfflineMode && viewModel.performanceStandardsManager.fetchPerformanceStandards(),
    startEntry(viewModel, request, sources),
  ])
  return viewModel
}

/** Those that the device has, where the server isn't asked for them. */
function findTranslations({ formId, isOfflineEntry }: FormRequest, { offline, offlineForms }: FormSources) {
  if (!isOfflineEntry && !offline.isOfflineMode) return undefined
  const { translations } = offlineForms.getOfflineForm(formId) ?? {}
  return translations ? JSON.parse(translations) : {}
}

/** What the device has no copy of may be there with a connection. */
const missing = (message: string, { offline }: FormSources) => ({
  type: offline.isOfflineMode ? 'NetworkException' : 'UnknownError',
  message,
})

/** An entry of the server that still waits here, too, opens with the text that it has here: that one is newer. */
async function findWhereItWaits(request: FormRequest, { offline, queue }: FormSources): Promise<FormRequest> {
  const { eventId, formId, formType, isOfflineEntry } = request
  const mayWait = queue.queue.some((entry) => entry.formId === formId && !entry.synced)
  if (eventId === undefined || isOfflineEntry || formType !== FormType.EVENT || !mayWait) return request
  const stored = offline.isOfflineMode ? null : await IEventService.findById(eventId)
  const waiting = stored ? queue.recognise(stored) : queue.getQueueItemFromId(eventId)
  if (!waiting || waiting.synced || waiting.isGroupEntry) return request
  return { ...request, eventId: waiting.id, isOfflineEntry: true }
}

/** Without a connection, an entry that waits here opens with the form's copy, or with the form that it was made with. */
function findQueuedForm({ formId, eventId, isOfflineEntry }: FormRequest, sources: FormSources) {
  const { offline, offlineForms, queue } = sources
  if (!isOfflineEntry || !offline.isOfflineMode || eventId === undefined) return null
  const queued = queue.getQueueItemFromId(eventId)
  if (!queued?.formSchema) return null
  return readForm({ formSchema: offlineForms.getOfflineForm(formId)?.schema ?? queued.formSchema })
}

async function findSchema({ offline, offlineForms, forms }: FormSources, type: FormType, id: number) {
  if (!offline.isOfflineMode) return forms.getFormById(type, id)
  const copy = offlineForms.getOfflineForm(id)
  const schema: FormSchema | null = copy && JSON.parse(copy.schema)
  return schema
}

/** The stored entry, with the entries that it links. Without it the form must not open: saving would write blanks. */
async function findEntry(request: FormRequest, sources: FormSources, selectedForm: EventForm) {
  const linkingFields = selectedForm.formFields.filter(({ isEmbeddedEvent }) => isEmbeddedEvent)
  const [stored, linked] = await Promise.all([
    request.eventId === undefined ? undefined : readEntry(request.eventId, request, sources, selectedForm),
    linkingFields.length > 0 && request.eventId !== undefined
      ? readLinkedEntries(request.eventId, request, sources)
      : [],
  ])
  const values = await Promise.all(linkingFields.map((field) => readLinkedForm(field, linked, sources)))
  if (!stored || linked.length === 0) return stored
  return { ...stored, values: { ...stored.values, ...Object.fromEntries(values.flat()) } }
}

async function readEntry(
  eventId: number,
  { isOfflineEntry }: FormRequest,
  sources: FormSources,
  selectedForm: EventForm,
): Promise<EventRecord> {
  const { offline, queue, accounts } = sources
  let entry: EventRecord | null | undefined
  if (isOfflineEntry) {
    const queued = queue.getQueueItemFromId(eventId)
    entry = queued?.data ? withFieldsOf(selectedForm, readEvent(queued)) : null
  } else if (!offline.isOfflineMode) {
    const json = await IEventService.findById(eventId)
    entry = json && getFormattedEventData(json, selectedForm.formFields, accounts.currentAccount?.timezoneOffset)
  }
  if (!entry) throw missing(`The entry ${eventId} cannot be had`, sources)
  return entry
}

/** The form may have got fields since the entry was made. */
const withFieldsOf = ({ formFields }: EventForm, entry: EventRecord): EventRecord => ({
  ...entry,
  values: { ...Object.fromEntries(formFields.map(({ name }) => [name, null])), ...entry.values },
})

/** An entry that waits on this device knows itself which ones it links. Those that can't be had here stay linked. */
async function readLinkedEntries(
  eventId: number,
  { isOfflineEntry }: FormRequest,
  { offline, queue }: FormSources,
): Promise<EventJSON[]> {
  if (!isOfflineEntry) return (await IEventService.getSummariesOfIncomingRelatedEvents(eventId)) ?? []
  const readLinked = async (id: number) => {
    const queued = queue.find(id)
    if (queued?.data) return formatOfflineQueueEntryAsEvent(queued)
    const sent = offline.isOfflineMode ? null : await IEventService.findById(queued?.eventId ?? id)
    if (sent) sent.value.id = id
    return sent ?? []
  }
  const ids = queue.getQueueItemFromId(eventId)?.embeddedEventIds ?? []
  return (await Promise.all(ids.map(readLinked))).flat()
}

/** Tells a field about the form that it links, and gives its value: the linked entries of that form. */
async function readLinkedForm(field: Field, linked: readonly EventJSON[], sources: FormSources) {
  const formId = Number(field.formId)
  const schema = await findSchema(sources, FormType.EVENT, formId)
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
    .filter(({ value }) => Number(value.formId) === formId)
    .flatMap((summary) => readLinkedEntry(summary, reading) ?? [])
  return [[field.name, entries]] as const
}

/** A field whose report can't be had is left out of the form, which opens without it. */
async function findReport(field: Field, userId: number, { offline }: FormSources) {
  if (offline.isOfflineMode) {
    field.setEmbeddedReportData({ ids: [-1], indexToName: { 0: '0' }, rows: [['']] })
    return
  }
  try {
    const report = await runReport(field, userId)
    if (report) field.setEmbeddedReportData(report)
  } catch (error) {
    logFailure(`The report in the field "${field.name}"`, error)
  }
}

function findPerson(userId: number, user: UserRecord, { offline, offlineForms }: FormSources) {
  if (userId === user.id) return user
  return offline.isOfflineMode ? offlineForms.getAthleteFromOfflineGroup(userId) : IPersonService.getById(userId)
}

async function findAthletes(userIds: readonly number[], { offline, offlineForms }: FormSources) {
  if (offline.isOfflineMode) return offlineForms.getAthletesFromOfflineGroup(userIds) ?? []
  const people = Object.values((await IPersonService.getAllCacheFirst([...userIds])) ?? {})
  return people.length > 0 ? userIds.map((id) => people.find((person) => person.id === id)) : []
}

/** Sets up the entry that is edited. A new one may start from earlier ones. */
async function startEntry(viewModel: FormViewModel, request: FormRequest, { accounts, offline }: FormSources) {
  const { formType, eventId, incomingDate, userIds } = request
  if (formType === FormType.PROFILE) {
    await viewModel.setupProfileEvent()
    return
  }
  if (eventId !== undefined) {
    viewModel.setupExistingEvent()
    return
  }
  viewModel.setupNewEvent(incomingDate === undefined ? undefined : new Date(incomingDate))
  if (offline.isOfflineMode) return
  const unixTime = incomingDate === undefined ? Date.now() : Number(incomingDate)
  const offset = accounts.currentAccount?.timezoneOffset ?? 0
  const { selectedForm } = viewModel
  if (isGroupEntry(request) && userIds) {
    viewModel.setInitialLastMultipleEvents(await selectedForm.getPreviousMultipleEvents({ unixTime, userIds, offset }))
  } else {
    viewModel.setInitialLastEvent(await selectedForm.getPreviousEvent({ unixTime, userId: viewModel.userId, offset }))
  }
}
