import type { OfflineQueueEntry, SecureStorage } from '@/storage'

import { takeOver } from './takeOver'

export const keyOf = (id: number) => `entry/${id}` as const

/** The record has each form twice. Here the text is enough. */
function withoutSecondForm(entry: OfflineQueueEntry) {
  const { rawFormSchema: _, ...rest } = entry
  return rest
}

/** The entries that the device keeps of an account. What stands under a key of its own is newer than what the record says. */
export function readKeptEntries(account: SecureStorage, recorded: readonly OfflineQueueEntry[] = []) {
  const entries = new Map(recorded.map((entry) => [entry.id, takeOver(withoutSecondForm(entry))]))
  const ownKeys: ReturnType<typeof keyOf>[] = []
  for (const name of account.keys()) {
    const id = Number(/^entry\/(\d+)$/.exec(name)?.[1])
    if (!id) continue
    const entry = account.get(keyOf(id))
    // One that can't be read stays where it is.
    if (entry === undefined) continue
    ownKeys.push(keyOf(id))
    if (entry) entries.set(id, entry)
    else entries.delete(id)
  }
  const takenOver = recorded.filter(({ id, unproven }) => !unproven && !ownKeys.includes(keyOf(id)))
  return {
    entries: [...entries.values()].toSorted((first, second) => first.id - second.id),
    ownKeys,
    /** Those that the version before has written last. It noted no links apart from them. */
    takenOver,
  }
}
