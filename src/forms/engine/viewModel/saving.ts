import { addHours } from 'date-fns'

import {
  type EventJSON,
  type FormSchema,
  IEventService,
  inTime,
  isSilence,
  kelvoraAPI,
  logFailure,
  PATIENCE,
} from '@/api'

import { athleteRowCount } from '../athleteRowCount'
import { typedHere } from '../entryFormat'
import { atTime } from '../entryTimes'
import { escapedName, unescapedName } from '../escapedName'
import {
  type Event,
  type EventRecord,
  type EventValue,
  type EventValues,
  type FormValues,
  isLinkedEntry,
} from '../Event'
import { type EventForm, findStored } from '../EventForm'
import type { Form } from '../Form'
import { visibleFieldNames } from '../shownFields'
import { isEmpty, isList } from '../values'
import { canMarkLocked } from './locks'
import { overStored } from './overStored'
import { EntryGone, type SentEntries, type SentNote } from './SentEntries'
import { splitFormValues } from './splitFormValues'

/** The open form, as far as a save reads and changes it. */
export interface FormToSave {
  readonly selectedForm: EventForm
  readonly rawFormOriginalSchema: FormSchema
  readonly draftEvent: Event
  readonly savedEvent: EventRecord | null
  readonly isProfileForm: boolean
  readonly sentEntries: SentEntries
  readonly params: {
    readonly userId: number
    readonly userIds: readonly number[] | null
    readonly isGroupEntry: boolean
  }
  readonly embeddedEventFieldNames: readonly string[]
  readonly embeddedReportFieldNames: readonly string[]
  /** The entry's id in the offline queue, once it is there. */
  readonly queueId: number | null
  setQueueId(id: number | null): void
  setEvent(event: EventRecord): void
  openWith(event: EventRecord): void
}

export interface SaveSettings {
  /** The entry waits on the device for a connection. */
  isOfflineEntry: boolean
  /** The form was opened from a field of another entry. */
  isEmbeddedEvent: boolean
  /** The entry is locked from now on, where its form allows that. */
  isLocking: boolean
  saveEntryToQueue: (entry: EntryToQueue) => void
  /** For an entry that is about to wait there. */
  newQueueId: () => number
  /** Something goes on with the entry as the server has it. Nobody else waits until it's read back. */
  needsStored: boolean
  /** Gives an entry that somebody else has changed, too, with what follows from its values. */
  recalculate: (event: Event, formSchema: FormSchema) => Promise<Event>
  /** The server's time offset, in milliseconds. */
  offset: number | undefined
  /** The ids of all entries that the device has made. This one's is added. */
  heldIds: Iterable<number> & { add(ids: Iterable<number>): void }
  /** Whether an entry of the server is one that waits on this device. */
  isWaitingHere: (stored: EventJSON) => boolean
  /** Whether the user still waits for this save, and hasn't gone back to the form. */
  isWaitedFor: () => boolean
  /** Whether no later save of the form has begun. What an earlier one learns then changes nothing any more. */
  isNewest: () => boolean
}

export interface EntryToQueue {
  eventValues: Event
  formSchema: FormSchema
  /** Of the queued entry that this one replaces, or its own. */
  existingId: number | null
  isEmbeddedEvent: boolean
  /** Entries that the form's embedded fields link. */
  embeddedEventIds: readonly number[]
  isGroupEntry: boolean
  /** In a group entry, every value is a list with one element for each of them. */
  groupUserIds: readonly number[]
  /** The names of those whom it is about. */
  athletes?: readonly string[]
  /** What the form has sent of it before. */
  sent: SentNote
}

/** Rejects when the entry wasn't saved, and only then: whatever fails after that must not lead to a second entry. */
export async function saveForm(viewModel: FormToSave, formValues: FormValues, settings: SaveSettings) {
  const { startTime, finishTime, fieldValues } = splitFormValues(formValues)
  const { selectedForm, draftEvent, params } = viewModel
  const values = entryValues(viewModel, fieldValues)
  // A copy: whoever goes back to the form changes the draft while this one is under way.
  const event = draftEvent.with({
    locked: draftEvent.locked || (settings.isLocking && canMarkLocked(selectedForm.settings)),
  })
  if (params.isGroupEntry) {
    await saveGroup(viewModel, event, { startTime, finishTime, values }, settings)
    return
  }

  const times = overridingTimes(viewModel, fieldValues) ?? { startTime, finishTime }
  event.setValues({ ...times, values })
  if (settings.isOfflineEntry) {
    addToQueue(viewModel, event, settings, { embeddedEventIds: linkedEntryIds(viewModel, fieldValues) })
    viewModel.setEvent(event.with({ updatedAt: new Date(kelvoraAPI.toServerClock()) }))
  } else if (viewModel.isProfileForm) {
    const profile = await selectedForm.saveProfileEvent({ event })
    if (settings.isNewest()) viewModel.openWith({ ...profile, locked: false })
  } else {
    await saveSingle(viewModel, event, settings)
  }
}

async function saveSingle(viewModel: FormToSave, event: Event, settings: SaveSettings) {
  const { selectedForm, sentEntries } = viewModel
  // An earlier try may turn out to have arrived only now. Others may have changed it, and the form hasn't read it.
  const isRead = event.id > 0 || sentEntries.note.ids.has(event.userId)
  const [id = -1] = await sendOnce(viewModel, [event], settings, {
    ...(!isRead && { merge: layOver(viewModel, settings) }),
    save: (events) => Promise.all(events.map((single) => saveOrMiss(selectedForm, single))),
  })
  if (!settings.isNewest()) return
  viewModel.setEvent(event.with({ id, updatedAt: new Date(kelvoraAPI.toServerClock()) }))
  const reading = readBack(viewModel, id, settings)
  if (settings.needsStored) await reading
}

/** What the server has made of the entry. Never rejects: the entry is saved. */
async function readBack(viewModel: FormToSave, id: number, { offset, isNewest }: SaveSettings) {
  try {
    const json = await inTime(IEventService.findById(id), PATIENCE, 'the server')
    const stored = viewModel.selectedForm.read(json, offset)
    if (stored && isNewest()) viewModel.setEvent(stored)
  } catch (error) {
    logFailure('Reading a saved entry back', error)
  }
}

/** Servers have many words for an entry that they don't have, so a save that was refused looks for it. */
async function saveOrMiss(selectedForm: EventForm, event: Event) {
  try {
    return (await selectedForm.saveEvent({ event })).id
  } catch (thrown) {
    if (!isSilence(thrown) && event.id > 0 && (await isGone(event.id))) throw new EntryGone([event.userId])
    throw thrown
  }
}

/** Whether an entry has been deleted elsewhere. */
export const isGone = (id: number) =>
  inTime(findStored(id), PATIENCE, 'the server').then(
    (stored) => stored === null,
    () => false,
  )

const layOver =
  ({ rawFormOriginalSchema, selectedForm: form }: FormToSave, { offset, recalculate }: SaveSettings) =>
  (sent: Event, note: SentNote) =>
    overStored(sent, note, {
      form,
      offset,
      // Whoever saves now is the last to do so, whatever the clock of the device says.
      typedAt: Infinity,
      recalculate: (merged) => recalculate(merged, rawFormOriginalSchema),
    })

async function sendOnce(
  { selectedForm, sentEntries }: FormToSave,
  events: readonly Event[],
  { offset, heldIds, isWaitingHere: isAnother, isWaitedFor }: SaveSettings,
  ways: Pick<Parameters<SentEntries['save']>[1], 'merge' | 'save'>,
) {
  const find = (sent: readonly EventRecord[]) =>
    selectedForm.findSavedEvents({
      events: sent,
      offset,
      heldIds: [...heldIds, ...sentEntries.note.otherIds],
      isAnother,
    })
  try {
    const typed = events.map((event) => typedHere(event, selectedForm.formFields))
    const typedAt = kelvoraAPI.toServerClock()
    return await sentEntries.save(typed, { find, isWanted: isWaitedFor, typedAt, ...ways })
  } finally {
    // Some are saved even when others aren't. One that is only corrected may be what a waiting entry still looks for.
    const isNew = events.some(({ id }) => id <= 0)
    if (isNew && !sentEntries.isHandedOver) heldIds.add(sentEntries.note.ids.values())
  }
}

/** One entry for each athlete, all with the time that stands above the grid: a date column holds a date for each. */
async function saveGroup(
  viewModel: FormToSave,
  event: Event,
  { values, ...times }: Pick<EventRecord, 'startTime' | 'finishTime' | 'values'>,
  settings: SaveSettings,
) {
  const userIds = viewModel.params.userIds ?? []
  const visible = visibleFieldNames(viewModel.selectedForm.sections, { values: {}, isGroupEntry: true })
  const entries = userIds.map((userId, index) => ({
    ...times,
    userId,
    values: valuesOfAthlete(viewModel.selectedForm, visible, values, index),
  }))
  const lists = Object.keys(values).map((name) => [name, entries.map((entry) => entry.values[name] ?? null)])
  const group = event.with({ updatedAt: new Date(kelvoraAPI.toServerClock()) })
  group.setValues({ ...times, values: Object.fromEntries(lists) })
  if (settings.isOfflineEntry) {
    addToQueue(viewModel, group, settings, { groupUserIds: userIds })
  } else {
    const events = entries.map((entry) => event.with(entry))
    await sendOnce(viewModel, events, settings, {
      merge: layOver(viewModel, settings),
      save: (sent) => viewModel.selectedForm.saveEvents({ events: sent }),
    })
  }
  if (settings.isNewest()) viewModel.setEvent(group)
}

function addToQueue(viewModel: FormToSave, event: Event, settings: SaveSettings, people: Partial<EntryToQueue>) {
  const { queueId } = viewModel
  const existingId = queueId ?? settings.newQueueId()
  // Before the entry is there: if the app ended in between, a form that didn't know of it would save another one.
  viewModel.setQueueId(existingId)
  try {
    settings.saveEntryToQueue({
      eventValues: typedHere(event, viewModel.selectedForm.formFields),
      formSchema: viewModel.rawFormOriginalSchema,
      existingId,
      isEmbeddedEvent: settings.isEmbeddedEvent,
      embeddedEventIds: [],
      isGroupEntry: viewModel.params.isGroupEntry,
      groupUserIds: [],
      sent: viewModel.sentEntries.note,
      ...people,
    })
    viewModel.sentEntries.isHandedOver = true
  } catch (error) {
    viewModel.setQueueId(queueId)
    throw error
  }
}

/** What embedded fields show belongs to other entries. */
function entryValues(viewModel: FormToSave, fieldValues: EventValues): EventValues {
  const embedded = new Set([...viewModel.embeddedEventFieldNames, ...viewModel.embeddedReportFieldNames])
  return Object.fromEntries(
    Object.entries(fieldValues)
      .filter(([key]) => !embedded.has(key))
      .map(([key, value]) => [unescapedName(key), isList(value) ? cellValue(value) : value]),
  )
}

function cellValue(cell: EventValue | undefined): EventValue {
  if (isList(cell)) return cell.map(cellValue)
  return isEmpty(cell) || cell === ' ' ? null : cell
}

/** Columns that the grid leaves out don't shorten the others. */
function valuesOfAthlete({ tables }: Form, visible: ReadonlySet<string>, values: EventValues, index: number) {
  const own = Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, isList(value) ? (value[index] ?? null) : value]),
  )
  for (const { fields } of tables) {
    const shown = fields.filter(({ name }) => visible.has(name))
    const rowCount = athleteRowCount(shown, ({ name }) => own[name])
    for (const { name } of fields) {
      const cells = own[name]
      if (isList(cells)) own[name] = cells.slice(0, rowCount)
    }
  }
  return own
}

/** The ids of all entries that the form's fields link, each once. */
export function linkedEntryIds(
  { embeddedEventFieldNames }: Pick<FormToSave, 'embeddedEventFieldNames'>,
  formValues: Readonly<Record<string, unknown>>,
) {
  const ids = embeddedEventFieldNames.flatMap((key) => {
    const linked = formValues[key]
    return isList(linked) ? linked.filter(isLinkedEntry).flatMap(({ eventId }) => eventId ?? []) : []
  })
  return [...new Set(ids)]
}

/**
 * A form can name a date field whose day its entries are saved under, from noon on. A stored entry stays where it is
 * until another day is entered.
 */
function overridingTimes({ selectedForm, savedEvent }: FormToSave, fieldValues: EventValues) {
  const { dateOverride } = selectedForm.settings
  if (!dateOverride) return undefined
  const day = Number(fieldValues[escapedName(dateOverride)])
  if (savedEvent && !day) return undefined
  if (savedEvent && day === Number(savedEvent.values[dateOverride])) {
    return { startTime: savedEvent.startTime, finishTime: savedEvent.finishTime }
  }
  const startTime = atTime(day || Date.now(), 12)
  return { startTime, finishTime: addHours(startTime, 1) }
}
