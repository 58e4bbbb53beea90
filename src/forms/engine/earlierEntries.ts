import { type EventJSON, IEventService, IProfileService } from '@/api'

import { askOfAthletes } from './askInParts'
import { toKelvoraTime } from './entryTimes'

/**
 * What the server knows of people's earlier entries with a form. That takes ids alone, so whoever opens a form asks
 * before its definition is there, and has the `EventForm` read the answer then.
 */

interface Before {
  formId: number
  unixTime: number
  /** The server's time offset, in milliseconds. */
  offset?: number | undefined
}

export const askForPrevious = ({ formId, unixTime, offset, userId }: Before & { userId: number }) =>
  IEventService.getPrevious(userId, formId, toKelvoraTime({ timestamp: unixTime, offset }))

export function askForPreviousOfSeveral({
  formId,
  unixTime,
  offset,
  userIds,
}: Before & { userIds: readonly number[] }) {
  const today = toKelvoraTime({ timestamp: unixTime, offset })
  return askOfAthletes(
    userIds,
    async (people) => (await IEventService.getPreviousWithMultipleUsers(people, formId, today)) ?? [],
  )
}

/** Nothing for a person without this profile. */
export async function askForProfile({ formId, userId }: { formId: number; userId: number }): Promise<EventJSON | null> {
  const reply = await IProfileService.findAll(userId)
  const profile = reply?.profiles?.find((candidate) => Number(candidate.formId) === formId)
  return profile ? { type: 'event', value: profile } : null
}
