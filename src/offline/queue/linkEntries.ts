import { IEventService, logFailure } from '@/api'

import { isRefusal } from '../failures'
import { linksOf } from './links'
import type { Sending } from './sendEntry'

/** Links the entries that the server has with each other, as they were linked here. Tells whether no link is left to make. */
export async function linkEntries({ queue, server, isWanted }: Sending) {
  let isComplete = true
  for (const { id, eventId } of queue.queue) {
    const entry = queue.find(id)
    const { ready } = entry ? linksOf(entry, queue) : { ready: [] }
    if (!eventId || ready.length === 0 || !isWanted()) continue
    try {
      await server.whileOnline(IEventService.addRelationShips(ready, eventId))
      if (isWanted()) queue.update(id, ({ linkedEventIds = [] }) => ({ linkedEventIds: [...linkedEventIds, ...ready] }))
    } catch (error) {
      logFailure('[OFFLINE] Linking entries', error)
      if (!isRefusal(error)) isComplete = false
    }
  }
  return isComplete
}
