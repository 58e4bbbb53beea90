import { createHolder } from '@/state'
import { CurrentStorage, useSecureStorage } from '@/storage'

import { NO_OFFLINE_FORMS } from './offlineForms'
import { OfflineStore } from './OfflineStore'
import { EntryQueue } from './queue/EntryQueue'
import { QueueSync } from './queue/QueueSync'

function createOffline(current: CurrentStorage) {
  const offline = new OfflineStore(current)
  const queue = new EntryQueue(current)
  const sync = new QueueSync(queue, offline, NO_OFFLINE_FORMS.fetchFileFromCachedFiles)
  return { offline, queue, sync }
}

const [OfflineProvider, useOfflineHolding] = createHolder({
  outside: createOffline(new CurrentStorage()),
  useParts: useSecureStorage,
  create: createOffline,
  start: ({ offline, queue, sync }) => {
    const stops = [offline.start(), queue.start(), sync.start()]
    return () => stops.forEach((stop) => stop())
  },
})

export { OfflineProvider }

/** Whether there is a connection, and what the device knows of the user for working without one. */
export const useOffline = () => useOfflineHolding().offline

/** The entries that wait for the server. */
export const useOfflineQueue = () => useOfflineHolding().queue
