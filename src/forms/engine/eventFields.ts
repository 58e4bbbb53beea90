/*
 * Translates between the server's JSON of an entry, which writes ids, times and flags as texts,
 * and the record that is used here. Reading keeps the server's two times together with their four
 * texts as `storedTimes`. Writing sends these back untouched while both times still equal them,
 * and otherwise makes new texts from the typed clock times. The values of the fields are left out
 * of the record that is read, and when writing they come in ready as rows. Reading the times for
 * display is a separate path, which prefers the texts to the milliseconds.
 */
import { DataEntryMode, type EventJSONValue } from '@/api'

import { formatIntoDateAndStartTime, FULL_DATE_TIME_FORMAT, getDateWithSetTime, parseTime } from './entryTimes'
import type { EventRecord, PlannedFlag, StoredTimes } from './Event'

/** What an entry holds beside its fields' values, and the texts of its times in the first row. */

const DATE_TIME_STRING_FIELD = '_datetimestring_'
const START_TIME_STRING_FIELD = '_starttimestring_'
const FINISH_DATE_TIME_STRING_FIELD = '_finishdatetimestring_'
const FINISH_TIME_STRING_FIELD = '_finishtimestring_'
const ENTERED_ON_TIME_STRING_FIELD = '_enteredontimestring_'
/**
 * The order matters: new texts are matched to these names by position, as start day, start time,
 * finish day, finish time.
 */
const TIME_TEXTS = [
  DATE_TIME_STRING_FIELD,
  START_TIME_STRING_FIELD,
  FINISH_DATE_TIME_STRING_FIELD,
  FINISH_TIME_STRING_FIELD,
]

/** The server counts them from 1. */
const PLANNED_FLAGS: readonly PlannedFlag[] = ['COMPLETED', 'PLANNED', 'UNPUBLISHED', 'RESCHEDULED', 'CANCELLED']

type EntryTimes = Pick<EventRecord, 'startTime' | 'finishTime'>

/** `typed` are the entry's times at which clocks here show what was typed. */
export function writeEventFields(
  event: Omit<EventRecord, 'values'>,
  typed: EntryTimes,
  rows: EventJSONValue['rows'],
  { updateEnteredOnTime }: { updateEnteredOnTime: boolean },
): EventJSONValue {
  // Stored times win, so saving an entry whose times nobody touched doesn't rewrite its texts for
  // the clocks of this device.
  const { startTime, finishTime, texts } = timesAsStored(event) ?? writtenTimes(event, typed)
  const enteredOnTime = updateEnteredOnTime ? new Date() : event.enteredOnTime
  // In the first row the time texts are spread after the given ones, so they replace older texts
  // under the same names. Without a time of entry, neither its text nor its milliseconds are
  // added.
  return {
    rows: {
      ...rows,
      0: {
        ...rows[0],
        ...texts,
        ...(enteredOnTime && { [ENTERED_ON_TIME_STRING_FIELD]: formatIntoDateAndStartTime(enteredOnTime).join('') }),
      },
    },
    id: String(event.id),
    userId: String(event.userId),
    applicationId: String(event.applicationId),
    updatedAt: String(event.updatedAt.getTime()),
    enteredBy: String(event.enteredBy),
    changed: event.changed,
    formId: String(event.formId),
    entryMode: String(DataEntryMode[event.entryMode]),
    startTime: String(startTime),
    finishTime: String(finishTime),
    ...(enteredOnTime && { enteredOnTime: String(enteredOnTime.getTime()) }),
    timeInterpretation: event.timeInterpretation === 'ALLDAY' ? '1' : '0',
    templateId: String(event.templateId),
    plannedFlag: String(PLANNED_FLAGS.indexOf(event.plannedFlag) + 1),
    reminderMask: String(event.reminderMask),
    responsibleUser: String(event.responsibleUser),
    numberOfComments: String(event.numberOfComments),
    locked: event.locked,
    uuid: event.uuid,
    groupId: event.groupId,
  }
}

/** The times that the server has, unless somebody has changed them here. */
export function timesAsStored({ storedTimes, startTime, finishTime }: EntryTimes & Pick<EventRecord, 'storedTimes'>) {
  // Without stored times the left side is undefined, which equals no number, so new texts get
  // written.
  const isAsStored = storedTimes?.startTime === Number(startTime) && storedTimes.finishTime === Number(finishTime)
  return isAsStored ? storedTimes : undefined
}

/** The texts tell what clocks showed. The moments are the same everywhere. */
function writtenTimes(event: EntryTimes, typed: EntryTimes): StoredTimes {
  const finishTime = getDateWithSetTime(typed.startTime, typed.finishTime)
  const texts = [typed.startTime, finishTime].flatMap(formatIntoDateAndStartTime)
  // How far the typed clock time lies from the real moment. With a typed start of 09:00 for a
  // moment that is 07:00 here, it is two hours, so a typed finish of 10:30 is stored as 08:30 and
  // the entry keeps its length of 90 minutes.
  const moved = Number(typed.startTime) - Number(event.startTime)
  return {
    startTime: Number(event.startTime),
    finishTime: Number(finishTime) - moved,
    texts: Object.fromEntries(TIME_TEXTS.map((name, index) => [name, texts[index] ?? ''])),
  }
}

/**
 * All or nothing: a single missing or empty text gives undefined, and the texts are then written
 * anew on saving.
 */
function readStoredTimes({ rows, startTime, finishTime }: EventJSONValue): StoredTimes | undefined {
  const texts = TIME_TEXTS.flatMap((name) => {
    const text = rows[0]?.[name]
    return text ? [[name, text] as const] : []
  })
  // An unreadable time becomes NaN here, which the next check rejects just as it rejects 0.
  const [start, finish] = [dateTime(startTime), dateTime(finishTime)].map(Number)
  if (!start || !finish || texts.length < TIME_TEXTS.length) return undefined
  return { startTime: start, finishTime: finish, texts: Object.fromEntries(texts) }
}

/**
 * Fills each gap with a fallback instead of failing: ids become -1, counts 0, and missing times
 * the present moment. Flags are counted from 1, so "2" gives index 1, which is PLANNED, and a
 * number out of range falls back to COMPLETED.
 */
export function readEventFields(value: EventJSONValue): Omit<EventRecord, 'values'> {
  const storedTimes = readStoredTimes(value)
  return {
    id: wholeNumber(value.id),
    userId: wholeNumber(value.userId),
    applicationId: wholeNumber(value.applicationId),
    updatedAt: dateTime(value.updatedAt) ?? new Date(),
    enteredBy: wholeNumber(value.enteredBy),
    enteredOnTime: dateTime(value.enteredOnTime) ?? null,
    changed: value.changed ?? false,
    formId: wholeNumber(value.formId),
    entryMode: DataEntryMode[Number(value.entryMode)] ?? 'FORM',
    // Profiles may come without times.
    startTime: dateTime(value.startTime) ?? new Date(),
    finishTime: dateTime(value.finishTime) ?? new Date(),
    ...(storedTimes && { storedTimes }),
    timeInterpretation: Number(value['timeInterpretation']) === 1 ? 'ALLDAY' : 'NORMAL',
    templateId: wholeNumber(value['templateId']),
    plannedFlag: PLANNED_FLAGS[Number(value['plannedFlag']) - 1] ?? 'COMPLETED',
    uuid: value.uuid ?? null,
    groupId: value.groupId ?? null,
    reminderMask: wholeNumber(value['reminderMask'], 0),
    responsibleUser: wholeNumber(value['responsibleUser']),
    numberOfComments: wholeNumber(value['numberOfComments'], 0),
    locked: value.locked ?? false,
  }
}

/**
 * Reads leading digits only, so "12.7" gives 12. Null and undefined turn into words without digits
 * and give `missing`.
 */
function wholeNumber(value: unknown, missing = -1) {
  const number = Number.parseInt(String(value), 10)
  return Number.isNaN(number) ? missing : number
}

/**
 * Here 0 is a valid time, the start of 1970. Only what can't be read gives undefined, so that
 * callers can fall back with `??`.
 */
function dateTime(value: string | number | null | undefined) {
  const milliseconds = Number.parseInt(String(value), 10)
  return Number.isNaN(milliseconds) ? undefined : new Date(milliseconds)
}

/** An entry's times as its first row tells them, else by its milliseconds. */
export function getDateTimeFromJSON(value: EventJSONValue) {
  const row = value.rows[0] ?? {}
  const enteredOn = row[ENTERED_ON_TIME_STRING_FIELD]
  // Start and finish fall back to milliseconds independently of each other. The time of entry has
  // no such fallback: a missing or unreadable text gives null.
  return {
    startTime: clockTime(row[DATE_TIME_STRING_FIELD], row[START_TIME_STRING_FIELD]) ?? dateTime(value.startTime),
    finishTime:
      clockTime(row[FINISH_DATE_TIME_STRING_FIELD], row[FINISH_TIME_STRING_FIELD]) ?? dateTime(value.finishTime),
    enteredOnTime: (enteredOn && parseTime(enteredOn, FULL_DATE_TIME_FORMAT)) || null,
  }
}

/** Some entries name the half of the day: "01:30 PM". */
function clockTime(day: string | null | undefined, time: string | null | undefined) {
  if (!day || !time) return undefined
  // The half of the day needs the 12-hour pattern, in which "12:15 AM" is a quarter past midnight.
  return parseTime(`${day} ${time}`, / [AP]M$/.test(time) ? 'dd/MM/yyyy hh:mm a' : 'dd/MM/yyyy HH:mm')
}
