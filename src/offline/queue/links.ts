import type { OfflineQueueEntry } from '@/storage'

/** The queue's ids are times in milliseconds. No server counts as far. */
const isQueueId = (id: number) => id >= 1e12

/**
 * What an entry links and isn't linked with on the server yet: `ready` are the ids of those that are there. Others still
 * wait in the queue, or have left it for good.
 */
export function linksOf(
  { embeddedEventIds, linkedEventIds = [] }: OfflineQueueEntry,
  queue: { find(id: number): OfflineQueueEntry | undefined },
) {
  const linked = embeddedEventIds.map((id) => (isQueueId(id) ? queue.find(id) : { eventId: id }))
  const ready = linked.flatMap((entry) => entry?.eventId ?? []).filter((id) => !linkedEventIds.includes(id))
  return { ready: [...new Set(ready)], isWaiting: linked.some((entry) => entry && !entry.eventId) }
}
