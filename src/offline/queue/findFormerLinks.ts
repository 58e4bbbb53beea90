import { linkedEntryIds } from '@/forms/engine'
import { findUnfinishedForms, type OfflineQueueEntry, type SecureStorage } from '@/storage'

interface Queue {
  readonly queue: readonly OfflineQueueEntry[]
  /** Under which the server has an entry, or else its id in the queue. */
  idThere(id: number): number
}

/**
 * Earlier builds noted a link only in what it was made in: an entry that waits or was sent, or the form of a stored one that
 * was left unfinished. Gives those that the server may still lack, until there are notes of links.
 */
export function findFormerLinks(account: SecureStorage, queue: Queue) {
  if (account.get('linksToTell') !== undefined) return []
  const inEntries = queue.queue.map(({ id: holderId, embeddedEventIds, linkedEventIds = [] }) => ({
    holderId,
    linkedIds: embeddedEventIds.filter((id) => !linkedEventIds.includes(queue.idThere(id))),
  }))
  const inForms = findUnfinishedForms(account).flatMap(({ form }) => {
    // A new entry holds its links in its form.
    if (!form || !('held' in form) || form.params.eventId === undefined) return []
    const [before, held] = [form.before, form.held].map(({ values }) =>
      linkedEntryIds({ embeddedEventFieldNames: Object.keys(values) }, values),
    )
    return { holderId: form.params.eventId, linkedIds: held!.filter((id) => !before!.includes(id)) }
  })
  return [...inEntries, ...inForms]
}
