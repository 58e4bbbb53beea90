import { addMinutes, startOfMinute } from 'date-fns'

/** Moves a time up to the next quarter hour; seconds are cut first, so 10:00:40 stays 10:00. */
export function roundToNearestFifteen(time: Date) {
  return addMinutes(startOfMinute(time), (60 - time.getMinutes()) % 15)
}
