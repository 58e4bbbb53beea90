import {
  appFailure,
  DataEntryMode,
  type EventJSON,
  type EventJSONValue,
  IEventService,
  IProfileService,
  isEmptyAnswer,
  readList,
  readRecord,
} from '@/api'

import { askForPrevious, askForPreviousOfSeveral, askForProfile } from './earlierEntries'
import { toKLJSON } from './entryFormat'
import { toKelvoraTime } from './entryTimes'
import { defaultBlankEvent, Event, type EventRecord, type EventValues } from './Event'
import { Form } from './Form'
import { getDefaultFieldValue } from './getDefaultFieldValue'
import { getFormattedEventData } from './getFormattedEventData'
import { differingFields, hasSameStart, isSameEntry } from './isSameEntry'
import { withUnread } from './unread'

/** The server's time offset, in milliseconds. */
type Offset = number | undefined

export interface SearchSettings {
  offset?: Offset
  /** Of entries that are known to be others. */
  heldIds: Iterable<number>
  /** Whether an entry of the server is another one that was sent from here, though no answer has said so yet. */
  isAnother?: (stored: EventJSON) => boolean
}

const MINUTE = 60_000

/** An answer that proves no save. */
export const NOT_SAVED = appFailure('NotOkayResponse', { message: 'The answer holds no saved entry' })

/** A form with the server behind it: it saves entries and finds earlier ones. */
export class EventForm extends Form {
  /** Rejects when the answer holds no id: whatever else it says, the entry wasn't saved. */
  async saveEvent({ event }: { event: EventRecord }) {
    const id = savedId(await IEventService.saveIEvent(this.write(event, { updateEnteredOnTime: true })))
    if (id === null) throw NOT_SAVED
    return { id }
  }

  /** The entries of a group's athletes, in one call. Gives the id of each, and null for one that wasn't saved. */
  async saveEvents({ events }: { events: readonly EventRecord[] }) {
    const written = events.map((event) => {
      const { type, value } = this.write(event, { updateEnteredOnTime: true })
      return { event: { type, value: { ...value, entryMode: DataEntryMode.SPREADSHEET } } }
    })
    const reply = await IEventService.saveAll(written, { type: '0' })
    const answers = readList(reply)
    // They may come in another order.
    const isNamed = answers.every((answer) => readRecord<EventJSONValue>(answer).userId !== undefined)
    return events.map(({ userId }, index) =>
      savedId(
        isNamed
          ? answers.find((answer) => Number(readRecord<EventJSONValue>(answer).userId) === userId)
          : answers[index],
      ),
    )
  }

  /**
   * An entry whose save was never answered may be on the server all the same. Gives the id of each that is there, and
   * null for the others: where there is no similar one either, sending them again makes no second entry.
   */
  async findSavedEvents({
    events,
    offset,
    heldIds,
    isAnother = () => false,
  }: { events: readonly EventRecord[] } & SearchSettings) {
    const starts = events.map(({ startTime }) => startTime.getTime())
    const userIds = [...new Set(events.map(({ userId }) => userId))]
    const from = toKelvoraTime({ timestamp: Math.min(...starts) - MINUTE, offset })
    const to = toKelvoraTime({ timestamp: Math.max(...starts) + MINUTE, offset })
    const reply = await IEventService.getEventsForUsersOnFormInTimeRange(userIds, this.id, from, to)
    const taken = new Set<number | null>([null, ...heldIds])
    const findId = (isMeant: (stored: EventJSON) => boolean) => {
      const id = savedId(reply?.find((stored) => !taken.has(savedId(stored.value)) && isMeant(stored))?.value)
      taken.add(id)
      return id
    }
    const sent = events.map((event) => this.write(event))
    const ids = sent.map((event) => findId((stored) => isSameEntry(event, stored, this.formFields)))
    const findSimilarId = (event: EventJSON) => {
      // A colleague may have treated the same athlete: what was there before this one left can't be it.
      const isOlder = ({ value }: EventJSON) => Number(value.updatedAt) < Number(event.value.enteredOnTime) - MINUTE
      const isSimilar = (stored: EventJSON) => hasSameStart(event, stored) && !isOlder(stored) && !isAnother(stored)
      // The athlete may have entered something at that time, too.
      const isOwn = ({ value }: EventJSON) => Number(value.enteredBy) === Number(event.value.enteredBy)
      return findId((stored) => isOwn(stored) && isSimilar(stored)) ?? findId(isSimilar)
    }
    const similarIds = sent.map((event, index) => (ids[index] === null ? findSimilarId(event) : null))
    return { ids, similarIds }
  }

  /** An entry as the server has it now; null for one that is gone. The offset may be asked for meanwhile. */
  async readStored(id: number, newestOffset?: Offset | Promise<Offset>) {
    const [json, offset] = await Promise.all([findStored(id), newestOffset])
    if (!json) return null
    const stored = this.read(json, offset)
    if (!stored) throw appFailure('NotOkayResponse', { message: 'The answer holds no entry' })
    return stored
  }

  /** Whether this entry of the server is the one that was sent. */
  isStoredAs(event: EventRecord, stored: EventJSON) {
    return isSameEntry(this.write(event), stored, this.formFields)
  }

  /**
   * Saves a person's profile, and gives it as the server has it then: what it answers to the save itself proves nothing.
   */
  async saveProfileEvent({ event }: { event: EventRecord }) {
    const { userId } = event
    const before = await this.getProfileEvent({ userId })
    const sent = this.write(event)
    await IProfileService.save(this.id, { ...sent.value, id: before?.id || -1 })
    const profile = await this.getProfileEvent({ userId })
    if (!profile) throw NOT_SAVED
    if (before) {
      const changed = differingFields(this.write(before), sent, this.formFields)
      const taken = differingFields(this.write(before), this.write(profile), changed)
      if (changed.length > 0 && taken.length === 0) throw NOT_SAVED
    }
    return profile
  }

  getEventAsKLJSON({ event }: { event: EventRecord }) {
    return this.write(event)
  }

  async getEventsOnForm() {
    return this.readAll(await IEventService.getEventsOnForm(this.id))
  }

  async getEventsOnFormInTimeRange({ start, end, offset }: { start: number; end: number; offset?: Offset }) {
    const from = toKelvoraTime({ timestamp: start, offset })
    const to = toKelvoraTime({ timestamp: end, offset })
    return this.readAll(await IEventService.getEventsOnFormInTimeRange(this.id, from, to))
  }

  async getProfileEvent({ userId }: { userId: number }) {
    return this.read(await askForProfile({ formId: this.id, userId }))
  }

  /** The person's last entry before a time. */
  async getPreviousEvent(before: { unixTime: number; userId: number; offset?: Offset }) {
    return this.read(await askForPrevious({ ...before, formId: this.id }))
  }

  /** The last entries of several people, as far as they have one. */
  async getPreviousMultipleEvents(before: { unixTime: number; userIds: readonly number[]; offset?: Offset }) {
    return this.readAll(await askForPreviousOfSeveral({ ...before, formId: this.id }))
  }

  get defaultValues(): EventValues {
    return Object.fromEntries(this.formFields.map((field) => [field.name, getDefaultFieldValue(field)]))
  }

  getDefaultEvent(userId: number, enteredById: number, applicationId: number, overrides: Partial<EventRecord> = {}) {
    return new Event({
      ...defaultBlankEvent(userId, enteredById, applicationId),
      ...overrides,
      formId: this.id,
      values: this.defaultValues,
    })
  }

  /** An entry as the server holds it; nothing for one without rows. With an offset, its times become those of clocks here. */
  read(json: EventJSON | null | undefined, offset?: Offset): EventRecord | null {
    const event = json && getFormattedEventData(json, this.formFields, offset)
    return event ? withUnread(event, json.value.rows, this) : null
  }

  readAll(entries: readonly (EventJSON | null)[] | null | undefined) {
    return (entries ?? []).map((json) => this.read(json))
  }

  write(event: EventRecord, options?: { updateEnteredOnTime: boolean }) {
    return toKLJSON({ event, formFields: this.formFields, tables: this.tables }, options)
  }
}

/** An entry as the server has it now; null for one that is gone. */
export async function findStored(id: number) {
  try {
    const json = await IEventService.findById(id)
    return isEmptyAnswer(json) ? null : json
  } catch (error) {
    if (Object(error).status === 404) return null
    throw error
  }
}

/** What is answered to a save: an id above 0 says that the server has the entry. */
function savedId(reply: unknown) {
  const id = Number(Object(reply).id)
  return id > 0 ? id : null
}
