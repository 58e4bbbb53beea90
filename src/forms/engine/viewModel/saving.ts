import { addHours } from 'date-fns'

import { type FormSchema, IEventService, logFailure } from '@/api'

import { toValues } from '../entryFormat'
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
import type { EventForm } from '../EventForm'
import type { Form } from '../Form'
import { visibleFieldNames } from '../shownFields'
import { isEmpty, isList } from '../values'
import { columnsOf } from './columnsOf'
import { splitFormValues } from './splitFormValues'

/** The open form, as far as a save reads and changes it. */
export interface FormToSave {
  readonly selectedForm: EventForm
  readonly rawFormOriginalSchema: FormSchema
  readonly draftEvent: Event
  readonly isProfileForm: boolean
  readonly params: {
    readonly userId: number
    readonly userIds: readonly number[] | null
    readonly isGroupEntry: boolean
  }
  readonly embeddedEventFieldNames: readonly string[]
  readonly embeddedReportFieldNames: readonly string[]
  /** The entry's id in the offline queue, once it is there. */
  readonly queueId: number | null
  setQueueId(id: number): void
  setEvent(event: EventRecord): void
  setDraftEvent(event: EventRecord): void
  saveEvent(): Promise<{ id: number | string } | null | undefined>
  saveEvents(events: readonly EventRecord[]): Promise<unknown>
  saveProfileEvent(): Promise<unknown>
}

export interface SaveSettings {
  /** The entry waits on the device for a connection. */
  isOfflineEntry: boolean
  /** The form was opened from a field of another entry. */
  isEmbeddedEvent: boolean
  saveEntryToQueue: (entry: EntryToQueue) => { id: number }
}

export interface EntryToQueue {
  eventValues: Event
  formSchema: FormSchema
  /** The queued entry that this one replaces. */
  existingId: number | null
  isEmbeddedEvent: boolean
  /** Entries that the form's embedded fields link. */
  embeddedEventIds: readonly number[]
  isGroupEntry: boolean
  /** In a group entry, every value is a list with one element for each of them. */
  groupUserIds: readonly number[]
}

/** Rejects when the entry wasn't saved, and only then: whatever fails after that must not lead to a second entry. */
export async function saveForm(viewModel: FormToSave, formValues: FormValues, settings: SaveSettings) {
  const { startTime, finishTime, fieldValues } = splitFormValues(formValues)
  const values = entryValues(viewModel, fieldValues)
  if (viewModel.params.isGroupEntry) {
    await saveGroup(viewModel, { startTime, finishTime, values }, settings)
    return
  }

  const times = overridingTimes(viewModel.selectedForm, fieldValues) ?? { startTime, finishTime }
  viewModel.draftEvent.setValues({ ...times, values })
  const linkedIds = linkedEntryIds(viewModel, fieldValues)
  if (settings.isOfflineEntry) {
    addToQueue(viewModel, settings, { embeddedEventIds: [...new Set(linkedIds)] })
    viewModel.setEvent(viewModel.draftEvent.with({ updatedAt: new Date() }))
  } else if (viewModel.isProfileForm) {
    await saveProfile(viewModel)
  } else {
    await saveSingle(viewModel, linkedIds)
  }
}

/** A new profile has an id only now, and the next save must change it rather than add another. */
async function saveProfile(viewModel: FormToSave) {
  await viewModel.saveProfileEvent()
  if (viewModel.draftEvent.id > 0) return
  try {
    const profile = await viewModel.selectedForm.getProfileEvent({ userId: viewModel.params.userId })
    if (profile) viewModel.setDraftEvent(viewModel.draftEvent.with({ id: profile.id }))
  } catch (error) {
    logFailure('Finding the id of a new profile', error)
  }
}

async function saveSingle(viewModel: FormToSave, linkedIds: number[]) {
  const saved = await viewModel.saveEvent()
  if (!saved) return
  const id = Number(saved.id)
  viewModel.setEvent(viewModel.draftEvent.with({ id, updatedAt: new Date() }))
  if (linkedIds.length > 0) {
    IEventService.addRelationShips(linkedIds, id).catch((error) => logFailure('Linking embedded entries', error))
  }
  try {
    const event = toValues({ json: await IEventService.findById(id), formFields: viewModel.selectedForm.formFields })
    if (event) viewModel.setEvent(event)
  } catch (error) {
    logFailure('Reading a saved entry back', error)
  }
}

/** One entry for each athlete, all with the time that stands above the grid: a date column holds a date for each. */
async function saveGroup(
  viewModel: FormToSave,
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
  if (settings.isOfflineEntry) {
    const lists = Object.keys(values).map((name) => [name, entries.map((entry) => entry.values[name] ?? null)])
    viewModel.draftEvent.setValues({ ...times, values: Object.fromEntries(lists) })
    addToQueue(viewModel, settings, { groupUserIds: userIds })
  } else {
    await viewModel.saveEvents(entries.map((entry) => viewModel.draftEvent.with(entry)))
  }
}

function addToQueue(viewModel: FormToSave, settings: SaveSettings, people: Partial<EntryToQueue>) {
  const { id } = settings.saveEntryToQueue({
    eventValues: viewModel.draftEvent,
    formSchema: viewModel.rawFormOriginalSchema,
    existingId: viewModel.queueId,
    isEmbeddedEvent: settings.isEmbeddedEvent,
    embeddedEventIds: [],
    isGroupEntry: viewModel.params.isGroupEntry,
    groupUserIds: [],
    ...people,
  })
  viewModel.setQueueId(id)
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

/**
 * An athlete's table ends where the shortest column does that the grid shows: a longer one was filled from an earlier
 * entry. Columns that the grid leaves out get no new rows and don't count.
 */
function valuesOfAthlete({ tables }: Form, visible: ReadonlySet<string>, values: EventValues, index: number) {
  const own = Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, isList(value) ? (value[index] ?? null) : value]),
  )
  for (const { fields } of tables) {
    const columns = columnsOf(
      fields.map(({ name }) => name),
      own,
    )
    const shown = columns.filter(({ key }) => visible.has(key))
    const rowCount = Math.min(...shown.map(({ cells }) => cells.length))
    for (const { key, cells } of columns) own[key] = cells.slice(0, rowCount)
  }
  return own
}

function linkedEntryIds(viewModel: FormToSave, fieldValues: EventValues) {
  return viewModel.embeddedEventFieldNames.flatMap((key) => {
    const linked = fieldValues[key]
    return isList(linked) ? linked.filter(isLinkedEntry).flatMap(({ eventId }) => eventId ?? []) : []
  })
}

/** A form can name a date field whose day its entries are saved under, from noon on. */
function overridingTimes({ dateOverride }: Form, fieldValues: EventValues) {
  if (!dateOverride) return undefined
  const day = Number(fieldValues[escapedName(dateOverride)]) || Date.now()
  const startTime = atTime(day, 12)
  return { startTime, finishTime: addHours(startTime, 1) }
}
