import type { CurrentStorage } from '@/storage'

import { OfflineForms } from './copies/OfflineForms'
import { OfflineStore } from './OfflineStore'
import { EntryQueue } from './queue/EntryQueue'
import { QueueSync } from './queue/QueueSync'
import { UnfinishedForms } from './UnfinishedForms'

/** The stores of working without a connection, for the account whose storage is current. */
export function createOffline(current: CurrentStorage) {
  const offline = new OfflineStore(current)
  const forms = new OfflineForms(current, offline)
  const queue = new EntryQueue(current)
  const sync = new QueueSync(queue, offline, forms)
  return {
    offline,
    forms,
    queue,
    sync,
    unfinished: new UnfinishedForms(current),
    start: () => {
      // What people have entered goes before what the device keeps for them.
      const stops = [offline.start(), queue.start(), sync.start(), forms.start(() => !sync.isRunning)]
      return () => stops.forEach((stop) => stop())
    },
  }
}
