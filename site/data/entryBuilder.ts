/*
 * Turns a start, a length in minutes and rows of cells into a stored entry, in which ids and times
 * are strings. makeEntry works out the finish and writes both moments twice: as milliseconds and
 * as wall-clock text from dayText and timeText. The text follows the time zone of the running
 * process, the milliseconds don't.
 */
import type { EventJSONValue } from '../../src/api/records.ts'

/**
 * Pads and never cuts: 7 gives '07', 12 stays '12'.
 */
const twoDigits = (number: number) => String(number).padStart(2, '0')

/**
 * getMonth counts from 0, hence the 1 added: 5 March 2024 gives '05/03/2024'.
 */
export const dayText = (date: Date): string =>
  `${twoDigits(date.getDate())}/${twoDigits(date.getMonth() + 1)}/${date.getFullYear()}`

export const timeText = (date: Date): string => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`

/** A date in a row: its milliseconds, and the wall-clock day and time that the app reads it back by. */
export const dateCells = (fieldName: string, date: Date, seconds = ''): Record<string, string> => ({
  [fieldName]: String(date.getTime()),
  [`${fieldName}_dateformatstring_`]: `${dayText(date)}${timeText(date)}${seconds}`,
})

export interface NewEntry {
  formId: number
  userId: number
  enteredBy: number
  start: Date
  minutes: number
  /** Row by row; the first holds the plain fields too. */
  rows: Record<string, string | null>[]
}

export const makeEntry = (
  id: number,
  { formId, userId, enteredBy, start, minutes, rows }: NewEntry,
): EventJSONValue => {
  // Adding milliseconds carries over midnight: 23:45 plus 30 minutes is 00:15 of the next day, so
  // the finish needs its own day text.
  const finish = new Date(start.getTime() + minutes * 60_000)
  const enteredOn = String(finish.getTime())
  const times = {
    _datetimestring_: dayText(start),
    _starttimestring_: timeText(start),
    _finishdatetimestring_: dayText(finish),
    _finishtimestring_: timeText(finish),
    _enteredontimestring_: `${dayText(finish)}${timeText(finish)}`,
  }
  // Rows are keyed by position, '0', '1' and so on. The times are spread last and so replace cells
  // of the same name, in the first row alone; with no rows they are dropped.
  return {
    rows: Object.fromEntries(rows.map((row, index) => [String(index), index === 0 ? { ...row, ...times } : row])),
    id: String(id),
    userId: String(userId),
    applicationId: '1',
    updatedAt: enteredOn,
    enteredBy: String(enteredBy),
    changed: false,
    formId: String(formId),
    entryMode: '2',
    startTime: String(start.getTime()),
    finishTime: enteredOn,
    enteredOnTime: enteredOn,
    timeInterpretation: '0',
    templateId: '-1',
    plannedFlag: '1',
    reminderMask: '0',
    responsibleUser: String(enteredBy),
    numberOfComments: '0',
    locked: false,
    uuid: `e4b1a0d2-0000-4000-8000-${String(id).padStart(12, '0')}`,
    groupId: null,
  }
}
