import type { OfflineQueueEntry } from '@/storage'

/** The queue's ids are times in milliseconds. No server counts as far. */
export const isQueueId = (id: number) => id >= 1e12

interface Queue {
  find(id: number): OfflineQueueEntry | undefined
}

/**
 * How the links of an entry differ from those that the server has: `ready` are the ids of the entries that can be linked
 * now, `gone` of those that no longer are and may be linked there. Others still wait in the queue, or have left it for good.
 */
export function linksOf(
  { embeddedEventIds, linkedEventIds = [], toldEventIds = linkedEventIds }: OfflineQueueEntry,
  queue: Queue,
) {
  const linked = embeddedEventIds.map((id) => (isQueueId(id) ? queue.find(id) : { eventId: id }))
  const ids = new Set(linked.flatMap((entry) => entry?.eventId ?? []))
  return {
    ready: [...ids].filter((id) => !linkedEventIds.includes(id)),
    // An entry that has left the queue may be any of them.
    gone: linked.includes(undefined) ? [] : toldEventIds.filter((id) => !ids.has(id)),
    isWaiting: linked.some((entry) => entry && !entry.eventId),
  }
}

/** The server lacks the entry, or a link of it. */
export function isUnfinished(entry: OfflineQueueEntry, queue: Queue) {
  const { ready, gone, isWaiting } = linksOf(entry, queue)
  return !entry.synced || isWaiting || ready.length + gone.length > 0
}
