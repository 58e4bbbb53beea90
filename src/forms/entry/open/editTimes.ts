import { addDays, addHours } from 'date-fns'

import type { TimeOfDay } from '@/components'
import { atTime, nextQuarter } from '@/forms/engine'

export interface EntryTimes {
  start: Date
  finish: Date
}

const at = (day: Date, { hour, minute }: TimeOfDay) => atTime(day, hour, minute)

export const timeOfDay = (time: Date): TimeOfDay => ({ hour: time.getHours(), minute: time.getMinutes() })

/** On another day, at the same clock times. */
export const onDay = ({ start, finish }: EntryTimes, day: Date): EntryTimes => ({
  start: at(day, timeOfDay(start)),
  finish: at(day, timeOfDay(finish)),
})

/** An entry that starts at another time takes an hour. */
export function startingAt({ start }: EntryTimes, time: TimeOfDay): EntryTimes {
  const next = nextQuarter(at(start, time))
  return { start: next, finish: addHours(next, 1) }
}

/** A time before the start is one of the next day. */
export function finishingAt({ start }: EntryTimes, time: TimeOfDay): EntryTimes {
  const finish = at(start, time)
  return { start, finish: nextQuarter(finish < start ? addDays(finish, 1) : finish) }
}
