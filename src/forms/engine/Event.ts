import { addHours } from 'date-fns'
import { action, makeObservable, observableRef } from 'mobx'

import { nearestQuarter } from './entryTimes'
import { isEmpty, valueUnder } from './values'

/** What a plain field, a cell of a table or one athlete's part of a group entry holds. */
export type FieldValue = string | number | null

/** An entry of another form, linked by an embedded field. */
export interface EmbeddedEventValue {
  eventId: number | null
  /** Milliseconds. */
  eventDate: number | null
  userId: number | null
  enteredByName: string | null
  /** By form key. */
  values: EventValues
}

export const isLinkedEntry = (value: unknown): value is EmbeddedEventValue =>
  typeof value === 'object' && value !== null && 'eventId' in value && 'values' in value

/** A record that an embedded report shows. */
export interface EmbeddedReportValue {
  eventId: number
  /** Milliseconds. */
  eventDate: number | null
  eventDateString: string
  /** The record's rows in the report. */
  values: readonly (readonly string[])[]
}

/** A table field has a list with one value for each row; in a group entry, every field has a list of athletes. */
export type EventValue = FieldValue | readonly EventValue[] | EmbeddedEventValue | EmbeddedReportValue

/** An entry's values by the names of its fields; by `unreadColumn`, what the app can't show or read of a table. */
export type EventValues = Readonly<Record<string, EventValue>>

/** An open form's values, by `escapedName` of its fields' names. */
export interface FormValues {
  __startTime: Date | number
  __finishTime: Date | number
  [escapedName: string]: EventValue | Date
}

export type EntryMode =
  | 'FORM'
  | 'SPREADSHEET'
  | 'MOBILE'
  | 'MANUAL_IMPORT'
  | 'AUTOMATED_IMPORT'
  | 'TRAINING_BLOCK'
  | 'LINKED'

export type PlannedFlag = 'COMPLETED' | 'PLANNED' | 'UNPUBLISHED' | 'RESCHEDULED' | 'CANCELLED'

/** An entry's start and finish, in milliseconds, and the texts of its first row that tell them. */
export interface StoredTimes {
  readonly startTime: number
  readonly finishTime: number
  readonly texts: Readonly<Record<string, string>>
}

/** An entry that is being filled. Its values are replaced as a whole, never changed in place, so copies share them. */
export class Event {
  /** -1 while the server doesn't have the entry. */
  readonly id!: number
  /** Whom the entry is about. */
  readonly userId!: number
  readonly applicationId!: number
  /** When it was last saved. */
  readonly updatedAt!: Date
  readonly enteredBy!: number
  readonly enteredOnTime!: Date | null
  readonly changed!: boolean
  readonly formId!: number
  readonly entryMode!: EntryMode
  startTime!: Date
  finishTime!: Date
  readonly timeInterpretation!: 'NORMAL' | 'ALLDAY'
  /** -1 for none. */
  readonly templateId!: number
  readonly plannedFlag!: PlannedFlag
  readonly uuid!: string | null
  readonly groupId!: string | null
  readonly reminderMask!: number
  readonly responsibleUser!: number
  readonly numberOfComments!: number
  locked!: boolean
  values!: EventValues
  /**
   * What the server's entry holds in plain fields that the app doesn't show or the form no longer has, and answers that can't
   * be read, as those that are no option any more. It goes back as it came, until something else is entered.
   */
  readonly unread?: Readonly<Record<string, string | null>>
  /** The same of further rows, by their numbers, where it belongs to no table of the form. */
  readonly unreadRows?: Readonly<Record<string, Readonly<Record<string, string>>>>
  /** Of an entry of the server. Its times go back as they came while nobody changes them, wherever the device is by then. */
  readonly storedTimes?: StoredTimes
  /** Of an entry that waits: how far behind UTC the clocks were where it was typed. */
  readonly minutesBehindUTC?: number | undefined
  /** The same for its times and dates beyond a change of the clocks, by their milliseconds. */
  readonly otherMinutesBehindUTC?: Readonly<Record<string, number>> | undefined

  constructor(snapshot: EventSnapshot) {
    Object.assign(this, {
      ...snapshot,
      updatedAt: new Date(snapshot.updatedAt),
      enteredOnTime: snapshot.enteredOnTime === null ? null : new Date(snapshot.enteredOnTime),
      startTime: new Date(snapshot.startTime),
      finishTime: new Date(snapshot.finishTime),
    })
    makeObservable(this, {
      startTime: observableRef,
      finishTime: observableRef,
      locked: observableRef,
      values: observableRef,
      setValues: action,
    })
  }

  /** Every field that the entry has takes its value of the given ones, or none. Other names are ignored. */
  setValues({
    startTime,
    finishTime,
    values,
  }: {
    startTime?: Date | undefined
    finishTime?: Date | undefined
    values?: EventValues | undefined
  }) {
    if (startTime) this.startTime = startTime
    if (finishTime) this.finishTime = finishTime
    if (values) {
      const own: Record<string, EventValue> = {}
      for (const name of Object.keys(this.values)) {
        const value = valueUnder(values, name)
        own[name] = isEmpty(value) ? null : value
      }
      this.values = own
    }
  }

  /** A copy that differs in the given members. */
  with(changes: Partial<EventRecord>) {
    return new Event(Object.assign({}, this, changes))
  }

  toJSON(): EventSnapshot {
    return Object.assign({}, this, {
      updatedAt: this.updatedAt.getTime(),
      enteredOnTime: this.enteredOnTime?.getTime() ?? null,
      startTime: this.startTime.getTime(),
      finishTime: this.finishTime.getTime(),
    })
  }
}

/** What an entry holds, as plain data. */
export type EventRecord = Omit<Event, 'setValues' | 'with' | 'toJSON'>

type EventTime = 'updatedAt' | 'enteredOnTime' | 'startTime' | 'finishTime'

/** An entry as the device keeps it: its times may be milliseconds. */
export type EventSnapshot = Omit<EventRecord, EventTime> & {
  [Time in EventTime]: number | EventRecord[Time]
}

/** A new entry from now on for an hour, to the nearest quarter. */
export function defaultBlankEvent(
  userId: number,
  responsibleUser: number,
  applicationId: number,
): Omit<EventRecord, 'values'> {
  const now = new Date()
  const startTime = nearestQuarter(now)
  return {
    startTime,
    finishTime: addHours(startTime, 1),
    timeInterpretation: 'NORMAL',
    templateId: -1,
    plannedFlag: 'COMPLETED',
    uuid: null,
    groupId: null,
    reminderMask: 0,
    responsibleUser,
    numberOfComments: 0,
    locked: false,
    id: -1,
    userId,
    applicationId,
    updatedAt: now,
    enteredBy: responsibleUser,
    enteredOnTime: now,
    changed: true,
    formId: -1,
    entryMode: 'FORM',
  }
}
