import { inTime, isSessionEnd, logFailure } from '@/api'
import {
  EntryGone,
  EntryLocked,
  type Field,
  type FormValues,
  MaybeSaved,
  PartlySaved,
  type Refusals,
  type SimilarIds,
} from '@/forms/engine'

import { athleteNames } from '../athleteNames'
import { hasFormChanged } from '../hasFormChanged'
import { isKeptHere } from '../isKeptHere'
import type { FormRequest, FormSources } from '../formRequest'
import type { ReadyForm } from '../ReadyForm'
import type { SaveOptionKey } from './saveOptions'

/** One save on its way through the steps. */
export interface Save {
  /** Another one once the save has followed a change of the form. */
  ready: ReadyForm
  readonly request: FormRequest
  readonly sources: FormSources
  readonly option: SaveOptionKey
  /** The questions that the user has answered with "Save anyway". A step doesn't ask them again. */
  readonly accepted: ReadonlySet<SaveQuestion['name']>
  /** Moves what the form holds to the form as it is now. */
  readonly renew: (isWanted: () => boolean) => Promise<ReadyForm>
  /** Whether the form is another one than it was when it opened. */
  isFormChanged: Promise<boolean>
  /** Whether the entry waits on this device: the connection may come and go meanwhile. */
  isKeptHere: boolean
  /** Why calculated fields may not follow from the others. */
  outdatedBy: readonly unknown[]
  /** From here on the save goes to its end, whether or not somebody waits for it. */
  isStored: boolean
  /** What is stored, as it was checked. */
  values: FormValues
  /** Whether the user still waits for it, and hasn't gone back to the form. */
  readonly isWaitedFor: () => boolean
  /** Whether no later save has begun. What an earlier one learns then changes nothing any more. */
  readonly isNewest: () => boolean
}

/** What the user has to mend first, or to decide. Unless it says otherwise, nothing has been stored then. */
export type Hindrance =
  /** Errors by form key. */
  | { name: 'invalid'; errors: Record<string, string> }
  /** Somebody, or the clock, has locked the entry since it was opened. */
  | { name: 'locked' }
  /** What was chosen in these fields is no longer offered, since somebody else has changed the entry. */
  | { name: 'ruledOut'; fields: readonly Field[] }
  /** Only the server can take the entry, and it can't be asked. */
  | { name: 'disconnected' }
  /** Something that the save needs has failed, and the user has been told. */
  | { name: 'told' }
  | SaveQuestion

/** What only the user can decide. `useSaveQuestion` asks them, and the save goes on with what they accept. */
export type SaveQuestion = { option: SaveOptionKey } &
  /** Some calculated fields may not follow from the others. */
  (
    | { name: 'outdated' }
    /** Some files didn't arrive. */
    | { name: 'filesMissing' }
    /** The entry is stored. The server refuses some of its links, which stay noted, and the next save tells it again. */
    | { name: 'linksMissing'; error: unknown }
    /** The entry was deleted elsewhere, or those of these athletes. What the form holds can become a new one. */
    | { name: 'gone'; userIds: readonly number[] }
    /** The entries of these athletes are missing, those of the others were saved. */
    | { name: 'partlySaved'; refusals: Refusals }
    /** An earlier save was never answered, and the server has entries that may be these. */
    | { name: 'maybeSaved'; similarIds: SimilarIds }
  )

type Result = Hindrance | undefined | void

/** Milliseconds, for somebody whose entry is saved. */
const LONGEST_WAIT_FOR_FORM = 3000

/**
 * What a save does, in this order. Whatever has a part in saving adds a step of its own. A step that gives a hindrance
 * ends the save, and so does one that rejects: the server or the device didn't take the entry.
 */
export const SAVE_STEPS: readonly ((save: Save) => Result | Promise<Result>)[] = [
  takeWhatIsTyped,
  finishRequests,
  takeOthersChanges,
  finishCalculations,
  checkFields,
  checkCalculations,
  waitForFiles,
  askWhatIsOpen,
  storeEntry,
  takeTimes,
  tellOpener,
  linkEntries,
  followFormOfNewEntry,
  endChanges,
]

function takeWhatIsTyped({ ready }: Save) {
  ready.form.flush()
}

/** Another time of the entry, or a record of a database, is in the form only once the server has answered. */
async function finishRequests({ ready }: Save): Promise<Result> {
  try {
    await Promise.all([ready.times.settle(), ready.records.settle()])
    return undefined
  } catch {
    return { name: 'told' }
  }
}

/**
 * Before the calculations, which follow from them. The form is asked for at the same time, so that nobody waits for one more
 * answer: a new entry, which has nothing to wait for here, leaves meanwhile. Once it is locked, nobody could mend it.
 */
async function takeOthersChanges(save: Save): Promise<Result> {
  const { ready, request, sources, option } = save
  const { links, others, viewModel } = ready
  save.isKeptHere = isKeptHere(viewModel, sources.offline)
  save.isFormChanged = hasFormChanged(viewModel, request, sources)
  const [isFormChanged, stored, linked] = await Promise.all([
    (others.mayBeThere || option === 'saveAndLock') && save.isFormChanged,
    // What is kept here is laid over them when it is sent.
    save.isKeptHere ? null : others.read(sources.accounts.learnOffset),
    links.findAnew(),
  ])
  if (isFormChanged) return followForm(save)
  if (others.take(stored, linked)) return { name: 'locked' }
  return others.ruledOut.length > 0 ? { name: 'ruledOut', fields: others.ruledOut } : undefined
}

/** People learn of it only where something has no place in the form any more. The form itself says what. */
async function followForm(save: Save): Promise<Result> {
  save.isFormChanged = Promise.resolve(false)
  save.ready = await save.renew(save.isWaitedFor)
  const { form, others, viewModel } = save.ready
  // The form has opened without an entry that is new here, though the server is known to have it.
  if (viewModel.isNewEvent) others.take(await others.read(save.sources.accounts.learnOffset), {})
  save.values = form.all
  if (others.isLocked) return { name: 'locked' }
  return viewModel.formerAnswers.length > 0 ? { name: 'told' } : undefined
}

async function finishCalculations(save: Save) {
  save.outdatedBy = await save.ready.calculator.settle()
}

function checkFields(save: Save): Result {
  const { form } = save.ready
  form.showAllErrors()
  const errors = form.validateForm()
  save.values = form.all
  return Object.keys(errors).length > 0 ? { name: 'invalid', errors } : undefined
}

function checkCalculations({ accepted, outdatedBy, option }: Save): Result {
  throwSessionEnd(outdatedBy)
  return outdatedBy.length > 0 && !accepted.has('outdated') ? { name: 'outdated', option } : undefined
}

async function waitForFiles(save: Save): Promise<Result> {
  const { files, viewModel } = save.ready
  // When the connection has just returned, nobody has asked yet whether the form has changed: the queue does.
  save.isKeptHere ||= isKeptHere(viewModel, save.sources.offline)
  await files.complete(save.isKeptHere)
  throwSessionEnd(files.failed.map(({ failure }) => failure))
  if (files.failed.length > 0) return { name: 'filesMissing', option: save.option }
  save.values = files.handOver(save.values)
  return undefined
}

/** Nobody has to decide anything about what works again after the next sign-in. */
function throwSessionEnd(failures: readonly unknown[]) {
  const sessionEnd = failures.find(isSessionEnd)
  if (sessionEnd) throw sessionEnd
}

/** An entry that waits for its user's answer would only wait again, however often it is saved. */
function askWhatIsOpen({ ready, sources, option }: Save): Result {
  const { error, goneUserIds = [], similarIds = {} } = sources.queue.find(ready.viewModel.queueId ?? -1) ?? {}
  if (error === 'gone') return { name: 'gone', option, userIds: goneUserIds }
  return error === 'maybeSaved' ? { name: 'maybeSaved', option, similarIds } : undefined
}

async function storeEntry(save: Save): Promise<Result> {
  const { ready, request, sources, option, values, isWaitedFor, isNewest } = save
  const { viewModel } = ready
  if (!save.isKeptHere) ready.others.noteSending(values)
  const saved = viewModel.handleSave(values, {
    isOfflineEntry: save.isKeptHere,
    isEmbeddedEvent: request.clickedThroughFrom === 'embeddedEvent',
    isLocking: option === 'saveAndLock',
    needsStored: option === 'saveAndContinue' || option === 'saveAndLock' || isForAnother(request),
    saveEntryToQueue: (entry) => sources.queue.saveEntryToQueue({ ...entry, athletes: athleteNames(viewModel) }),
    newQueueId: () => sources.queue.newId(),
    recalculate: (event, form) => sources.queue.recalculate(event, form),
    offset: sources.accounts.currentAccount?.timezoneOffset,
    heldIds: sources.queue.savedIds,
    isWaitingHere: (stored) => sources.queue.recognise(stored) !== undefined,
    isWaitedFor,
    isNewest,
  })
  try {
    await saved
  } catch (error) {
    if (error instanceof EntryGone) return { name: 'gone', option, userIds: error.userIds }
    if (error instanceof EntryLocked) return { name: 'locked' }
    if (error instanceof MaybeSaved) return { name: 'maybeSaved', option, similarIds: error.similarIds }
    if (error instanceof PartlySaved) return { name: 'partlySaved', option, refusals: error.refusals }
    throw error
  }
  save.isStored = true
  return undefined
}

/** A form that links or lists the entry takes over what it holds. */
const isForAnother = ({ clickedThroughFrom }: FormRequest) =>
  clickedThroughFrom === 'embeddedEvent' || clickedThroughFrom === 'embeddedReport'

/** A date field can have decided on another day: the form shows when the entry is, and so does one that links it. */
function takeTimes(save: Save) {
  const { ready, values, isNewest } = save
  const { form, viewModel } = ready
  if (!viewModel.savedEvent || !isNewest()) return
  const { startTime, finishTime } = viewModel.savedEvent
  const { __startTime } = values
  const times = { __startTime: startTime, __finishTime: finishTime }
  if (form.valueAt('__startTime') === __startTime) form.setValues(times)
  save.values = { ...values, ...times }
}

/** At once, whoever is looking: a form that links the entry notes that now, and a report shows what has changed. */
function tellOpener({ ready: { viewModel }, request, values }: Save) {
  const { eventId, sentEntries, userId } = viewModel
  request.triggerSubmit?.(eventId ?? sentEntries.note.ids.get(userId), values)
}

async function linkEntries({ ready, option, isNewest }: Save): Promise<Result> {
  try {
    if (isNewest()) await ready.links.save()
    return undefined
  } catch (error) {
    return { name: 'linksMissing', option, error }
  }
}

/** All that was typed is stored, also what the form as it is now has no place for. */
async function followFormOfNewEntry(save: Save): Promise<Result> {
  try {
    if (!(await inTime(save.isFormChanged, LONGEST_WAIT_FOR_FORM, 'the server'))) return undefined
    const hindrance = await followForm(save)
    // Some forms lock at a certain hour.
    return save.ready.viewModel.isReadOnly ? undefined : (hindrance ?? checkFields(save))
  } catch (error) {
    logFailure('Following a form that has changed', error)
    return undefined
  }
}

function endChanges({ ready, values, isNewest }: Save) {
  const { form, links, others, viewModel } = ready
  if (!isNewest()) return
  form.startFrom(values)
  links.keepAsStored()
  viewModel.setFormerAnswers([])
  others.end()
}
