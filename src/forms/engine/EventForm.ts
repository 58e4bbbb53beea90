import { DataEntryMode, type EventJSON, IEventService, IProfileService, logFailure } from '@/api'

import { toKLJSON, toValues } from './entryFormat'
import { toKelvoraTime } from './entryTimes'
import { defaultBlankEvent, Event, type EventRecord, type EventValues } from './Event'
import { Form } from './Form'
import { getDefaultFieldValue } from './getDefaultFieldValue'

/** The server's time offset, in milliseconds. */
type Offset = number | undefined

/** A form with the server behind it: it saves entries and finds earlier ones. A failed call rejects with `success` false and the `RequestError` as `error`. */
export class EventForm extends Form {
  saveEvent({ event }: { event: EventRecord }) {
    return fetched(IEventService.saveIEvent(this.write(event, { updateEnteredOnTime: true })))
  }

  /** The entries of a group's athletes, in one call. */
  saveEvents({ events }: { events: readonly EventRecord[] }) {
    const written = events.map((event) => {
      const { type, value } = this.write(event, { updateEnteredOnTime: true })
      return { event: { type, value: { ...value, entryMode: DataEntryMode.SPREADSHEET } } }
    })
    return fetched(IEventService.saveAll(written, { type: '0' }))
  }

  /** The id is that of the person's stored profile entry, if there is one. */
  saveProfileEvent(formId: number, { event }: { event: EventRecord }, id = -1) {
    return fetched(IProfileService.save(formId, { ...this.write(event).value, id }))
  }

  getEventAsKLJSON({ event }: { event: EventRecord }) {
    return this.write(event)
  }

  async getEventsOnForm() {
    return this.readAll(await fetched(IEventService.getEventsOnForm(this.id)))
  }

  async getEventsOnFormInTimeRange({ start, end, offset }: { start: number; end: number; offset?: Offset }) {
    const from = toKelvoraTime({ timestamp: start, offset })
    const to = toKelvoraTime({ timestamp: end, offset })
    return this.readAll(await fetched(IEventService.getEventsOnFormInTimeRange(this.id, from, to)))
  }

  async getProfileEvent({ userId }: { userId: number }) {
    const reply = await fetched(IProfileService.findAll(userId))
    const profile = reply?.profiles?.find(({ formId }) => Number(formId) === this.id)
    return profile ? this.read({ type: 'event', value: profile }) : null
  }

  /** The person's last entry before a time. */
  async getPreviousEvent({ unixTime, userId, offset }: { unixTime: number; userId: number; offset?: Offset }) {
    const today = toKelvoraTime({ timestamp: unixTime, offset })
    return this.read(await fetched(IEventService.getPrevious(userId, this.id, today)))
  }

  /** The last entries of several people, as far as they have one. */
  async getPreviousMultipleEvents({
    unixTime,
    userIds,
    offset,
  }: {
    unixTime: number
    userIds: readonly number[]
    offset?: Offset
  }) {
    const today = toKelvoraTime({ timestamp: unixTime, offset })
    const reply = await fetched(IEventService.getPreviousWithMultipleUsers([...userIds], this.id, today))
    return reply ? this.readAll(reply) : null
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

  private write(event: EventRecord, options?: { updateEnteredOnTime: boolean }) {
    return toKLJSON({ event, formFields: this.formFields, tables: this.tables }, options)
  }

  private read(json: EventJSON | null | undefined) {
    return toValues({ json, formFields: this.formFields })
  }

  private readAll(entries: readonly (EventJSON | null)[] | null | undefined) {
    return (entries ?? []).map((json) => this.read(json))
  }
}

async function fetched<Response>(call: Promise<Response>) {
  try {
    return await call
  } catch (error) {
    logFailure('EventForm', error)
    throw { success: false, error }
  }
}
