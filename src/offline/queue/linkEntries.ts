import { IEventService, isRefusal, logFailure } from '@/api'

import { askServer } from '../askServer'
import { linksOf } from './links'
import type { Sending } from './sendEntry'

/** Links the entries that the server has with each other as they are linked here. Tells whether nothing is left to do. */
export async function linkEntries({ queue, server, isWanted }: Sending) {
  let isComplete = true
  for (const { id, eventId } of queue.queue) {
    const entry = queue.find(id)
    if (!entry || !eventId || !isWanted()) continue
    const { ready, gone } = linksOf(entry, queue)
    try {
      if (gone.length > 0) {
        await server.whileOnline(IEventService.removeRelationShips(gone, eventId))
        if (!isWanted()) continue
        const without = (ids: readonly number[] = []) => ids.filter((linkedId) => !gone.includes(linkedId))
        queue.update(id, ({ linkedEventIds, toldEventIds = linkedEventIds }) => ({
          linkedEventIds: without(linkedEventIds),
          toldEventIds: without(toldEventIds),
        }))
      }
      if (ready.length === 0) continue
      // Before the request leaves: a link that is taken out after a lost answer has to go on the server, too.
      queue.update(id, ({ linkedEventIds = [], toldEventIds = linkedEventIds }) => ({
        toldEventIds: [...new Set([...toldEventIds, ...ready])],
      }))
      await askServer(server, IEventService.addRelationShips(ready, eventId))
      if (isWanted()) queue.update(id, ({ linkedEventIds = [] }) => ({ linkedEventIds: [...linkedEventIds, ...ready] }))
    } catch (error) {
      logFailure('[OFFLINE] Linking entries', error)
      if (!isRefusal(error)) isComplete = false
    }
  }
  return isComplete
}
