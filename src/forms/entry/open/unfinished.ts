import { reaction, runInAction } from 'mobx'

import {
  asFormValues,
  asTyped,
  carryOver,
  escapedName,
  Event,
  type EventForm,
  type EventSnapshot,
  fillNewColumns,
  type FormValues,
  type FormViewModel,
  isEmpty,
  isList,
  isUnreadColumn,
  linkedEntryIds,
  mergeChanges,
  type SentNote,
  splitFormValues,
  toKLJSON,
  typedHere,
  unescapedName,
} from '@/forms/engine'
import type { EntryQueue } from '@/offline'
import { lifecycle } from '@/platform/lifecycle'
import {
  type FormOnScreen,
  linkFromNow,
  type LinkingField,
  type SecureStorage,
  type UnfinishedForm,
  type UnfinishedKey,
} from '@/storage'

import { athleteNames } from './athleteNames'
import { readLeftEntry } from './findEntry'
import { takeUpAnswers } from './followConditions'
import { type FormRequest, isGroupEntry } from './formRequest'
import { titleOf } from './loadForm'
import type { ReadyForm } from './ReadyForm'

/** Milliseconds between two times at which the device takes down what is typed. */
const PACE = 1000
/** Until it tries again what a device that is almost full has refused. */
const PAUSE = 2000

/**
 * Keeps on the device what is typed, as long as it isn't saved: phones end apps that nobody sees, and one with little memory
 * does so as soon as its camera opens. What stands there already goes into the form, which has been opened anew. The
 * returned function is for when the form has left the screen.
 */
export function keepUnfinished(ready: ReadyForm, request: FormRequest, storage: SecureStorage, key: UnfinishedKey) {
  const { files, form, viewModel } = ready
  const unfinished = storage.get(key)
  if (!ready.isRenewed && unfinished && 'held' in unfinished) {
    takeUp(ready, unfinished)
    if (unfinished.camera) void files.addLostPhoto(unfinished.camera)
  }
  let nextTry: ReturnType<typeof setTimeout> | undefined
  const keep = () => {
    clearTimeout(nextTry)
    const isToBeKept = form.dirty || files.camera !== null || viewModel.formerAnswers.length > 0
    if (!isToBeKept) storage.remove(key)
    else if (!storage.set(key, describe(ready, request))) nextTry = setTimeout(keep, PAUSE)
  }
  const keepAll = () => {
    form.flush()
    keep()
  }
  if (ready.isRenewed) keep()
  const stops = [
    // Before an entry is sent as well. The next start then looks for it, and there is only one.
    reaction(
      () => [form.dirty, files.camera, viewModel.formerAnswers, viewModel.sentEntries.note, viewModel.queueId],
      keep,
    ),
    reaction(() => form.allTyped, keep, { delay: PACE }),
    // Nothing else knows what a new entry links: those entries are stored already.
    reaction(() => linkedEntryIds(viewModel, form.all).join(), keep),
    // A record that somebody had to leave goes on from the entry, and no longer from a new one.
    reaction(
      () => viewModel.queueId ?? viewModel.eventId,
      () => linkFromNow(storage, key, describeScreen(ready, request)),
    ),
    lifecycle.onStateChange((state) => {
      if (state === 'background') keepAll()
    }),
  ]
  return (isDiscarded: boolean) => {
    for (const stop of stops) stop()
    if (isDiscarded) storage.remove(key)
    else keepAll()
    if (storage.get(key)) viewModel.sentEntries.isHandedOver = true
    clearTimeout(nextTry)
  }
}

/** The form has changed while it was open: all that it holds goes into the form as it is now. */
export function moveInto(ready: ReadyForm, former: ReadyForm, request: FormRequest) {
  takeUp(ready, describe(former, request))
  const { draftEvent, selectedForm } = ready.viewModel
  const { initialValues, all } = former.form
  // Under a name that the form no longer has, the stored entry would keep what somebody has just taken out.
  const cleared = former.viewModel.selectedForm.formFields.filter(
    ({ name, safeName }) =>
      !selectedForm.names.has(name) && isEmpty(all[safeName]) && !isEmpty(initialValues[safeName]),
  )
  const unread = { ...draftEvent.unread, ...Object.fromEntries(cleared.map(({ name }) => [name, null])) }
  if (cleared.length > 0) ready.viewModel.setDraftEvent({ ...draftEvent.toJSON(), unread })
}

/** With what the server has under names that the form has lost: a row of a table is known by all of its cells. */
function withFormerCells({ tables = [], ...unfinished }: UnfinishedForm, now: EventForm): UnfinishedForm {
  const formFields = tables.flatMap(({ fields }) => fields)
  const whole = (kept: EventSnapshot) => {
    const asSent = toKLJSON({ event: new Event(kept), formFields, tables }, { purgeEmptyRows: false })
    const { values = {} } = now.read(asSent) ?? {}
    const cells = Object.entries(values).filter(([name]) => isUnreadColumn(name))
    return { ...kept, values: { ...kept.values, ...Object.fromEntries(cells) } }
  }
  const { before, held, sentBefore } = unfinished
  return { ...unfinished, before: whole(before), held: whole(held), sentBefore: sentBefore.map(whole) }
}

/** For an entry that can only be looked at by now. Tells whether something had been typed into it. */
export function showUnfinished(ready: ReadyForm, storage: SecureStorage, key: UnfinishedKey) {
  const unfinished = storage.get(key)
  if (!unfinished || !('held' in unfinished)) return false
  takeUp(ready, unfinished)
  return true
}

type Queue = Pick<EntryQueue, 'account' | 'getQueueItemFromId'>

/** Whether two forms hold the same entry, or new ones for the same people. */
export function isSameEntry(one: FormOnScreen, other: FormOnScreen, queue: Queue) {
  const [ids, otherIds] = [one, other].map(({ formId, formType, userId, userIds, eventId }) =>
    JSON.stringify([
      formId,
      formType,
      // Of a group, whoever was chosen first.
      isGroupEntry({ userIds }) ? userIds : userId,
      // Once the server has an entry that waited here, it goes by either id.
      eventId && (queue.getQueueItemFromId(eventId)?.id ?? eventId),
    ]),
  )
  return ids === otherIds
}

/** Whether a record that was to be linked is being added to the same entry again. */
export function isSameLink(former: LinkingField, link: LinkingField | undefined, queue: Queue) {
  if (!link) return false
  if (former.unfinishedKey === link.unfinishedKey) return true
  // A new entry into which something was typed is another one than the next for the same people.
  const isAnother = former.form.eventId === undefined && queue.account?.get(former.unfinishedKey) !== undefined
  return !isAnother && isSameEntry(former.form, link.form, queue)
}

export function describeScreen({ viewModel }: ReadyForm, { formId, formType, userIds }: FormRequest): FormOnScreen {
  const { eventId, params, queueId, selectedForm, userId } = viewModel
  return {
    formId,
    // Without a connection, the form may be one that can't be opened.
    formName: titleOf(selectedForm, viewModel.i18n),
    formType,
    userId,
    userIds,
    eventId: queueId ?? eventId ?? undefined,
    // The request may have named an entry that has been sent since.
    isOfflineEntry: params.isOfflineEntry || queueId !== null,
  }
}

function describe(ready: ReadyForm, request: FormRequest): UnfinishedForm {
  const { files, form, others, viewModel } = ready
  const { ids, otherIds, ...texts } = viewModel.sentEntries.note
  const held = form.allTyped
  const { __startTime, __finishTime } = held
  return {
    params: describeScreen(ready, request),
    before: writeValues(viewModel, form.initialValues),
    sentBefore: others.sent.map((values) => writeValues(viewModel, values)),
    held: writeValues(viewModel, held),
    aside: writeValues(viewModel, { ...form.aside, __startTime, __finishTime }),
    touched: [...form.allTouched],
    answered: viewModel.selectedForm.formFields
      .filter(({ safeName }) => held[safeName] !== form.initialValues[safeName])
      .map(({ name, formItemType, isTable, options, properties }) => ({
        name,
        formItemType,
        isTable,
        options,
        properties,
      })),
    tables: viewModel.selectedForm.tables.map(({ fields }) => ({
      fields: fields.map(({ name, formItemType, isTable }) => ({ name, formItemType, isTable })),
    })),
    formerAnswers: viewModel.formerAnswers,
    camera: files.camera ?? undefined,
    sent: { ...texts, ids: [...ids], otherIds: [...otherIds] },
    athletes: athleteNames(viewModel),
    linkedBy: request.linkedBy,
  }
}

const readNote = ({ ids, unproven, arrived, corrections, otherIds }: UnfinishedForm['sent']): SentNote => ({
  ids: new Map(ids),
  unproven: unproven.map((event) => new Event(event)),
  arrived: arrived.map((event) => new Event(event)),
  corrections: corrections.map((event) => new Event(event)),
  otherIds: new Set(otherIds),
})

/** As those of an entry that waits: by then the device may have flown to another time zone. */
function writeValues({ draftEvent, selectedForm }: FormViewModel, values: FormValues) {
  const { fieldValues, ...times } = splitFormValues(values)
  const named = Object.entries(fieldValues).map(([key, value]) => [unescapedName(key), value])
  return typedHere(draftEvent.with({ ...times, values: Object.fromEntries(named) }), selectedForm.formFields).toJSON()
}

const readValues = ({ selectedForm }: FormViewModel, kept: EventSnapshot): FormValues =>
  asFormValues(asTyped(new Event(kept), selectedForm.formFields))

function takeUp({ files, form, others, viewModel }: ReadyForm, kept: UnfinishedForm) {
  const { embeddedEventFieldNames, embeddedReportFieldNames, fieldsToBeCalculated, selectedForm } = viewModel
  const unfinished = viewModel.params.isGroupEntry ? kept : withFormerCells(kept, selectedForm)
  const read = (version: EventSnapshot) => files.asStored(readValues(viewModel, version))
  // The version before has kept none of these.
  const { answered = [] } = unfinished
  const { carried, formerAnswers } = carryOver(unfinished.held.values, { formFields: answered }, selectedForm)
  const [before, held] = [read(unfinished.before), read({ ...unfinished.held, values: carried })]
  const sent = unfinished.sentBefore.map(read)
  const isNew = viewModel.isNewEvent && !viewModel.isProfileForm
  // Others may have saved something in a stored entry meanwhile. A group's entries are merged one by one when they are sent.
  const isNewest = isNew || viewModel.params.isGroupEntry
  const there = isNewest ? {} : mergeChanges(selectedForm, { before, here: [...sent, held], there: form.all })
  // What a stored entry links was noted at once, and its sums have just been worked out.
  const ofStored = isNew ? [] : [...embeddedEventFieldNames, ...fieldsToBeCalculated]
  const former = formerAnswers.filter(({ field }) => carried[field.name] === null)
  const shownAnew = new Set([
    ...embeddedReportFieldNames,
    ...ofStored,
    ...former.map(({ field }) => escapedName(field.name)),
  ])
  // The form may be another one by now.
  const fitting = (values: FormValues) => {
    const known = Object.fromEntries(
      Object.entries(values).filter(
        ([key, value]) =>
          key in form.all &&
          // A new entry links none at first.
          (isList(value) === isList(form.all[key]) || embeddedEventFieldNames.includes(key)) &&
          !shownAnew.has(key),
      ),
    )
    if (!viewModel.params.isGroupEntry) return known
    const added = fillNewColumns(selectedForm.tables, { ...form.all, ...known }, ({ safeName }) => !(safeName in known))
    return { ...known, ...added }
  }
  viewModel.sentEntries.note = readNote(unfinished.sent)
  viewModel.setFormerAnswers([...(unfinished.formerAnswers ?? []), ...formerAnswers])
  // A stored entry has been read since then, and the form begins with that.
  if (isNew) others.sent = sent
  if (isNew && isStoredGroup(viewModel)) {
    // Without an id of its own, it has opened as a new one.
    viewModel.setEvent(readLeftEntry(unfinished, selectedForm))
    takeUpAnswers({ viewModel, form }, fitting(before))
    form.startFrom(form.all)
  }
  runInAction(() => {
    takeUpAnswers({ viewModel, form }, fitting({ ...held, ...there }))
    if (isNew && unfinished.touched) form.touched.replace(unfinished.touched)
    else form.touchChanges(before)
    if (!unfinished.aside) return
    const { __startTime, __finishTime, ...aside } = read(unfinished.aside)
    for (const [key, value] of Object.entries(aside)) form.replaceAside(key, value)
  })
  files.goOn(unfinished.files)
}

/** The server has the entries of all of its athletes. */
const isStoredGroup = ({ params, sentEntries }: FormViewModel) =>
  params.isGroupEntry && (params.userIds ?? []).every((id) => sentEntries.note.ids.has(id))
