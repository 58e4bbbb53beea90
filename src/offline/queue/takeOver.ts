import { NOTHING_SENT } from '@/forms/engine'
import type { OfflineQueueEntry } from '@/storage'

import { isQueueId } from './LinkNotes'
import { readEvent, splitEntry, writeNote } from './queuedEntry'

/**
 * The version before notes nothing before it sends an entry, and gives up at any failure. So each of its entries that
 * still waits is tried again, and the server may have it already.
 */
export function takeOver(former: OfflineQueueEntry): OfflineQueueEntry {
  if (former.unproven) return former
  const entry = { ...former, error: null }
  if (entry.synced) return { ...entry, unproven: [] }
  try {
    const event = readEvent(entry)
    // Saved a second time there, an entry has the queue's id for its own.
    const isNew = event.id <= 0 || isQueueId(event.id)
    const waiting = isNew ? { ...entry, data: JSON.stringify(event.with({ id: -1 })) } : entry
    const note = { ...NOTHING_SENT, unproven: isNew ? splitEntry(waiting) : [] }
    return { ...waiting, ...writeNote(waiting, note), isSentTextUnknown: isNew }
  } catch {
    // It says that it is damaged when it is sent.
    return entry
  }
}
