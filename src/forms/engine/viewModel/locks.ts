import { addDays, addHours, addWeeks, endOfDay } from 'date-fns'

import { kelvoraAPI } from '@/api'

import { atTime } from '../entryTimes'

/** A form's settings of when its saved entries become read-only. */
export interface LockSettings {
  /** Time of day, "HH:mm". */
  saveAndLockTime: string | null
  /** JSON list of weekdays, 1 Monday to 7 Sunday; 0 is Sunday too. */
  saveAndLockDay: string | null
  /** A text such as "2 hours": an entry saved with "save and lock" stays open that long. */
  lockDelay: string | null
}

interface SavedEntry {
  updatedAt: Date
  locked: boolean
}

/** An entry that isn't saved yet is never locked. */
export function entryIsLocked(entry: SavedEntry | null, form: LockSettings) {
  if (!entry) return false
  const { updatedAt } = entry
  const { saveAndLockDay, saveAndLockTime } = form
  if (saveAndLockDay && lockDayPassed(updatedAt, saveAndLockDay, saveAndLockTime)) return true
  if (!saveAndLockDay && saveAndLockTime && lockTimePassed(updatedAt, saveAndLockTime)) return true
  return isMarkedLocked(entry, form)
}

/** Somebody has locked it, and not the clock. */
const isMarkedLocked = ({ locked, updatedAt }: SavedEntry, { lockDelay }: Pick<LockSettings, 'lockDelay'>) =>
  locked && (!lockDelay || lockDelayExpired(updatedAt, lockDelay))

/** None of what was sent from here has done it: whose lock has arrived without an answer can still correct the entry. */
export const isLockedByOthers = (entry: SavedEntry, sent: readonly Pick<SavedEntry, 'locked'>[], form: LockSettings) =>
  isMarkedLocked(entry, form) && !sent.some(({ locked }) => locked)

/** "Save and lock" marks the entry itself only where the form doesn't lock by the clock alone. */
export const canMarkLocked = (form: LockSettings) =>
  Boolean(form.lockDelay) || (!form.saveAndLockDay && !form.saveAndLockTime)

export function lockTimePassed(entryTime: Date, lockTime: string) {
  const sameDay = atLockTime(entryTime, lockTime)
  return hasPassed(entryTime > sameDay ? addDays(sameDay, 1) : sameDay)
}

export function lockDayPassed(entryTime: Date, dayList: string, lockTime?: string | null) {
  return readWeekdays(dayList).some((weekday) => {
    const day = addDays(entryTime, (weekday - entryTime.getDay() + 7) % 7)
    const moment = lockTime ? atLockTime(day, lockTime) : endOfDay(day)
    return hasPassed(entryTime > moment ? addWeeks(moment, 1) : moment)
  })
}

export function lockDelayExpired(entryTime: Date, delay: string) {
  return hasPassed(addHours(entryTime, Number(/\d+/.exec(delay)?.[0] ?? 0)))
}

/** The server has noted by its own clock when an entry was saved, and the device's may be off by days. */
const hasPassed = (moment: Date) => kelvoraAPI.toServerClock() > moment.getTime()

function atLockTime(day: Date, time: string) {
  const [hours = NaN, minutes = NaN] = time.split(':').map(Number)
  return atTime(day, hours, minutes)
}

function readWeekdays(dayList: string): number[] {
  try {
    const days: unknown = JSON.parse(dayList)
    return Array.isArray(days) ? days.map(Number) : []
  } catch {
    return []
  }
}
