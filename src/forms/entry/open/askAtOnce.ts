import { type EventJSON, FormType, IPersonService, isRefusal, presentRecords, type UserRecord } from '@/api'
import {
  askForPrevious,
  askForPreviousOfSeveral,
  askForProfile,
  askOfAthletes,
  findStored,
  getTranslationsForCurrentForm,
  readPerformanceStandards,
} from '@/forms/engine'
import { readForm, userIdsOf } from '@/offline'
import type { OfflineQueueEntry, UnfinishedForm } from '@/storage'

import { findSchema } from './findSchema'
import { type FormRequest, type FormSources, isGroupEntry } from './formRequest'

export type LeftEntry = Pick<UnfinishedForm, 'before' | 'held'>

/** A request, with the entry where the server has given it already. */
export interface LocatedRequest extends FormRequest {
  /** Null for one that the server has no more. */
  stored?: EventJSON | null | undefined
  /** The entry as it waits here. It may be sent before the form is there. */
  waiting?: OfflineQueueEntry | undefined
  /** What somebody had to leave of the entry, where nobody else has it now. */
  left?: LeftEntry | undefined
}

export type FirstAnswers = ReturnType<typeof askAtOnce>

/** Whether somebody still waits for the form. */
export type IsWanted = () => boolean

/** Rejects an answer that comes too late, so that nothing follows from it: another account may be signed in by then. */
export async function whileWanted<Answer>(answer: Promise<Answer>, isWanted: IsWanted) {
  const value = await answer
  if (!isWanted()) throw new Error('Nobody waits for the form any more')
  return value
}

/**
 * Asks for all that needs nothing but ids, before anything is known of the form. In this order the requests leave. What
 * fails tells so where its answer is needed: of several failures the reader learns the first step's, whichever came first.
 */
export function askAtOnce(request: LocatedRequest, user: UserRecord, sources: FormSources, isWanted: IsWanted) {
  const formSchema = whileWanted(findDefinition(request, sources), isWanted)
  const stored = whileWanted(findStoredEntry(request, sources), isWanted)
  const userId = findSubject(request, user, stored, sources)
  const answers = {
    formSchema,
    stored,
    userId,
    person: findPerson(isGroupEntry(request) ? user.id : (request.userId ?? userId), request, user, sources),
    athletes: findAthletes(request, user, sources),
    translations: findTranslations(request, user, sources),
    performanceStandards: findPerformanceStandards(sources),
    earlierEntries: findEarlierEntries(request, user, sources),
  }
  void Promise.allSettled(Object.values(answers))
  return answers
}

/** An entry that waits here opens with the form that it was made with, where there is no newer one for this user. */
async function findDefinition({ formId, formType, eventId, isOfflineEntry }: FormRequest, sources: FormSources) {
  const queued = isOfflineEntry && eventId !== undefined ? sources.queue.getQueueItemFromId(eventId) : undefined
  if (!queued?.formSchema) return findSchema(sources, formType, formId)
  try {
    return (await findSchema(sources, formType, formId)) ?? readForm(queued)
  } catch (error) {
    if (isRefusal(error)) return readForm(queued)
    throw error
  }
}

/** Nothing for an entry that the device itself has, and null for one that is gone. */
async function findStoredEntry(
  { eventId, isOfflineEntry, left, stored }: LocatedRequest,
  { accounts, offline }: FormSources,
) {
  if (stored !== undefined || left || eventId === undefined || isOfflineEntry || offline.isOfflineMode) return stored
  const [entry] = await Promise.all([findStored(eventId), accounts.learnOffset()])
  return entry
}

/** Whom the entry is about. */
async function findSubject(
  { userId, eventId, isOfflineEntry }: FormRequest,
  user: UserRecord,
  stored: Promise<EventJSON | null | undefined>,
  { queue }: FormSources,
) {
  if (userId !== undefined) return userId
  const queued = isOfflineEntry && eventId !== undefined ? queue.getQueueItemFromId(eventId) : undefined
  const ownId = queued?.data ? userIdsOf(queued)[0] : (await stored)?.value.userId
  return Number(ownId ?? user.id)
}

/**
 * What waits here, or was left unfinished, can be read, whatever has become of those whom it is about: the server may not know
 * them any more.
 */
async function askOrKnow<Answer>(
  { isOfflineEntry, unfinishedKey }: Pick<FormRequest, 'isOfflineEntry' | 'unfinishedKey'>,
  ask: () => Promise<Answer>,
  known: () => Answer,
) {
  try {
    return await ask()
  } catch (error) {
    if ((isOfflineEntry || unfinishedKey) && isRefusal(error)) return known()
    throw error
  }
}

export async function findPerson(
  whom: number | Promise<number>,
  request: Pick<FormRequest, 'isOfflineEntry' | 'unfinishedKey'>,
  user: UserRecord,
  { offline, offlineForms }: FormSources,
): Promise<UserRecord | null | undefined> {
  // A known person is asked for in this very moment, before what comes next.
  const userId = typeof whom === 'number' ? whom : await whom
  if (userId === user.id) return user
  const copy = () => offlineForms.getAthleteFromOfflineGroup(userId)
  return offline.isOfflineMode ? copy() : askOrKnow(request, async () => IPersonService.getById(userId), copy)
}

/** Of a group entry, each in their place: what is typed there goes to them, whether or not anything is known of them. */
async function findAthletes(request: FormRequest, user: UserRecord, { offline, offlineForms }: FormSources) {
  const { userIds = [] } = request
  if (!isGroupEntry(request)) return []
  const copies = () =>
    userIds.map((id) => (id === user.id ? user : (offlineForms.getAthleteFromOfflineGroup(id) ?? undefined)))
  if (offline.isOfflineMode) return copies()
  const ask = async () => {
    const people = await askOfAthletes(userIds, async (ids) =>
      presentRecords(await IPersonService.getAllCacheFirst(ids)),
    )
    return people.length > 0 ? userIds.map((id) => people.find((person) => person.id === id)) : []
  }
  return askOrKnow(request, ask, copies)
}

/** Those that the device has, where the server isn't asked for them. */
async function findTranslations(
  { formId, isOfflineEntry }: FormRequest,
  user: UserRecord,
  { offline, offlineForms }: FormSources,
) {
  if (!isOfflineEntry && !offline.isOfflineMode) return getTranslationsForCurrentForm('event', formId, user)
  const { translations } = offlineForms.getOfflineForm(formId) ?? {}
  return translations ? JSON.parse(translations) : {}
}

const findPerformanceStandards = async ({ offline }: FormSources) =>
  offline.isOfflineMode ? null : readPerformanceStandards()

/** What a new entry starts from: the person's last one, or one of each athlete. A profile starts from itself. */
async function findEarlierEntries(
  request: FormRequest,
  user: UserRecord,
  { accounts, offline }: FormSources,
): Promise<readonly (EventJSON | null)[] | null> {
  const { formId, formType, userId, userIds, eventId, incomingDate } = request
  const person = userId ?? user.id
  if (formType === FormType.PROFILE) return [await askForProfile({ formId, userId: person })]
  if (eventId !== undefined || offline.isOfflineMode) return null
  const unixTime = Number(incomingDate ?? Date.now())
  const before = { formId, unixTime, offset: accounts.currentAccount?.timezoneOffset ?? 0 }
  const ask = async () =>
    userIds && isGroupEntry({ userIds })
      ? askForPreviousOfSeveral({ ...before, userIds })
      : [(await askForPrevious({ ...before, userId: person })) ?? null]
  return askOrKnow(request, ask, () => [])
}
