import { type EventJSON, FormType, logFailure } from '@/api'
import {
  convertFormToKey,
  createFormViewModel,
  createTranslatorFunction,
  EventForm,
  type Field,
  findStored,
  type FormViewModel,
  isGone,
  klFormToSimpleJSON,
} from '@/forms/engine'
import { type I18n, i18n } from '@/i18n'

import { askAtOnce, type FirstAnswers, type IsWanted, type LocatedRequest, whileWanted } from './askAtOnce'
import { findEntry } from './findEntry'
import { type FormRequest, type FormSources, isGroupEntry, missing } from './formRequest'
import { runReport } from './runReport'

interface Opening {
  /** Learns the form's title as soon as it is known. */
  onNamed: (name: string) => void
  isWanted: IsWanted
}

/** Gets together all that an entry needs. Rejects when any of it is missing: a form with gaps would save them. */
export async function loadForm(given: FormRequest, sources: FormSources, { onNamed, isWanted }: Opening) {
  const located = await whileWanted(findWhereItWaits(given, sources), isWanted)
  const waiting = located.isOfflineEntry ? sources.queue.getQueueItemFromId(located.eventId ?? -1) : undefined
  const request = { ...located, waiting }
  const { formId, userIds, eventId, isOfflineEntry } = request
  const { user, isAthlete, isCoach, applicationId, restrictionPolicies } = sources.user
  if (!user) throw new Error('Nobody is signed in')
  const answers = askAtOnce(request, user, sources, isWanted)

  const formSchema = await answers.formSchema
  if (!formSchema) throw missing(`Failed to fetch form schema for form ID ${formId}`, sources)
  const selectedForm = new EventForm(klFormToSimpleJSON(formSchema), {
    userAnAthlete: isAthlete,
    userACoach: isCoach,
    isWritable: !request.formIsReadOnly,
  })
  onNamed(titleOf(selectedForm, i18n))

  const reportFields = selectedForm.formFields.filter(({ isEmbeddedReport }) => isEmbeddedReport)
  const [formattedEvent] = await Promise.all([
    findEntry(request, answers.stored, selectedForm, sources),
    ...reportFields.map((field) => findReport(field, answers.userId, sources)),
  ])

  const viewModel = await createFormViewModel({
    formSchema,
    enteredById: user.id,
    eventFormModel: selectedForm,
    formattedEvent,
    restrictionPolicies,
    userId: await answers.userId,
    eventIsAboutUser: await answers.person,
    userIds,
    isGroupEntry: isGroupEntry(request),
    formId,
    eventId,
    applicationId: applicationId ?? -1,
    user,
    isOfflineEntry,
    translations: await answers.translations,
    dateFormat: sources.accounts.currentAccount?.preferredDateFormat,
  })
  // Where somebody has locked it on the server, there is nothing to mend.
  const error = sources.queue.find(viewModel.queueId ?? -1)?.error
  viewModel.isHeldBack = Boolean(error) && error !== 'locked'
  viewModel.setMultipleUsersDetails(await answers.athletes)
  void colour(viewModel, answers.performanceStandards)
  await startEntry(viewModel, request, await answers.earlierEntries)
  return viewModel
}

/** In the language of the given texts: the app's, or those of an open form, which stay when a session takes the site's along. */
export const titleOf = ({ name }: EventForm, texts: I18n) =>
  createTranslatorFunction(texts)({ key: convertFormToKey(name), default: name })

/** Nobody waits for the colours of values: a form can be filled in without them. */
async function colour({ performanceStandardsManager }: FormViewModel, answer: FirstAnswers['performanceStandards']) {
  const standards = await answer
  if (standards) performanceStandardsManager.setPerformanceStandards(standards)
}

/**
 * An entry of the server that still waits here, too, opens with the text that it has here: that one is newer. One that has
 * waited here and is on the server now opens with the server's; those of a group can only be corrected together from here.
 */
async function findWhereItWaits(request: FormRequest, sources: FormSources): Promise<LocatedRequest> {
  const { accounts, offline, queue } = sources
  const { eventId, formId, formType, isOfflineEntry } = request
  const sent = isOfflineEntry && eventId !== undefined ? queue.find(eventId) : undefined
  if (sent?.synced && sent.eventId && !sent.isGroupEntry) {
    return findWhereItWaits({ ...request, eventId: sent.eventId, isOfflineEntry: false }, sources)
  }
  const left = await findLeftEntry(request, sources)
  // The app ended before its entry waited here, or that was deleted since. So it's as new as it was.
  const isNew = isOfflineEntry && !queue.getQueueItemFromId(eventId ?? -1) && Number(left?.before.id) <= 0
  if (isNew) return { ...request, eventId: undefined, isOfflineEntry: offline.isOfflineMode }
  if (left) return { ...request, left }
  const mayWait = queue.queue.some((entry) => entry.formId === formId && !entry.synced)
  if (eventId === undefined || isOfflineEntry || formType !== FormType.EVENT || !mayWait) return request
  const stored = offline.isOfflineMode
    ? undefined
    : (await Promise.all([findStored(eventId), accounts.learnOffset()]))[0]
  const waiting = stored ? queue.recognise(stored) : queue.getQueueItemFromId(eventId)
  if (!waiting || waiting.synced || waiting.isGroupEntry) return { ...request, stored }
  return { ...request, eventId: waiting.id, isOfflineEntry: true }
}

/**
 * What somebody had typed into an entry can always be reached, also when the entry has been deleted since, or the server
 * can't be asked for it.
 */
async function findLeftEntry({ eventId, isOfflineEntry, unfinishedKey }: FormRequest, { offline, queue }: FormSources) {
  const left = unfinishedKey && queue.account?.get(unfinishedKey)
  if (!left || !('before' in left) || eventId === undefined || queue.getQueueItemFromId(eventId)?.data) return undefined
  const isOnSite = !isOfflineEntry && !offline.isOfflineMode && !(await isGone(eventId))
  return isOnSite ? undefined : left
}

/** A field whose report can't be had is left out of the form, which opens without it. */
async function findReport(field: Field, userId: Promise<number>, { offline }: FormSources) {
  if (offline.isOfflineMode) {
    field.setEmbeddedReportData({ ids: [-1], indexToName: { 0: '0' }, rows: [['']] })
    return
  }
  try {
    const report = await runReport(field, await userId)
    if (report) field.setEmbeddedReportData(report)
  } catch (error) {
    logFailure(`The report in the field "${field.name}"`, error)
  }
}

/** Sets up the entry that is edited. A new one may start from earlier ones. */
async function startEntry(
  viewModel: FormViewModel,
  { formType, eventId, incomingDate, userIds }: FormRequest,
  earlierEntries: readonly (EventJSON | null)[] | null,
) {
  const { selectedForm } = viewModel
  const earlier = earlierEntries && selectedForm.readAll(earlierEntries)
  if (formType === FormType.PROFILE) {
    await viewModel.setupProfileEvent(earlier?.[0] ?? null)
  } else if (eventId === undefined) {
    viewModel.setupNewEvent(incomingDate === undefined ? undefined : new Date(incomingDate))
    if (isGroupEntry({ userIds })) viewModel.setInitialLastMultipleEvents(earlier)
    else viewModel.setInitialLastEvent(earlier?.[0] ?? null)
  } else {
    viewModel.setupExistingEvent()
  }
}
