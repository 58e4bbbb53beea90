import { logFailure } from '@/api'
import { deleteFile, getFileInfo, recordedFiles } from '@/files'
import { accountStorage, isUnfinishedKey } from '@/storage'

import { readKeptEntries } from './queue/readKeptEntries'

const read = (accountId: number) => {
  const store = accountStorage(accountId)
  const settings = store.get('settings')
  const { entries } = readKeptEntries(store, settings?.offlineQueue)
  const links = store.get('linksToTell') ?? []
  const isWaiting =
    store.hasUnreadable ||
    store.keys().some(isUnfinishedKey) ||
    links.length > 0 ||
    entries.some(({ synced }) => !synced)
  return { isWaiting, offlineFiles: settings?.offlineFiles ?? {}, store }
}

/** Whether the server lacks something of an account that nobody has open. */
export const hasWaitingEntries = (accountId: number) => read(accountId).isWaiting

/** Removes what the device keeps of an account that nobody has open. Gives false, and keeps all of it, when entries wait. */
export function forgetAccount(accountId: number) {
  const { isWaiting, offlineFiles, store } = read(accountId)
  if (isWaiting) return false
  const copies = [...Object.values(offlineFiles), ...recordedFiles(store)].map((pair) => getFileInfo(pair).filePath)
  store.removeAll()
  // Where one fails, the others go all the same.
  Promise.all(copies.filter(Boolean).map(deleteFile)).catch((error: unknown) =>
    logFailure('[OFFLINE] Files of an account that was removed', error),
  )
  return true
}
