import { logFailure } from '@/api'
import type { SecureStorage, StoredFile } from '@/storage'

import { deleteFile } from './cachedCopies'
import { filePair, getFileInfo, isOnServer } from './fileValue'

/** The store of whoever has added a file; null where nobody is signed in. */
export type FileOwner = SecureStorage | null

const PREFIX = 'file/'
const keyOf = (pair: string) => `${PREFIX}${pair}` as const

/** Null for one that the server doesn't have yet. Its copy is only ever deleted together with the record. */
export const recordFile = (owner: FileOwner, pair: string, stored: StoredFile | null) => owner?.set(keyOf(pair), stored)

export const storedFileOf = (owner: FileOwner, pair: string) => owner?.get(keyOf(pair)) ?? undefined

/** The pair by which the server knows a file; nothing for one that hasn't arrived there. */
export function storedPairOf(owner: FileOwner, pair: string) {
  if (isOnServer(pair)) return pair
  const stored = storedFileOf(owner, pair)
  return stored && filePair(stored.id, stored.name)
}

/** The pairs of all files that have a record. */
export const recordedFiles = (owner: SecureStorage) =>
  owner.keys().flatMap((key) => (key.startsWith(PREFIX) ? key.slice(PREFIX.length) : []))

/** For a file that nothing on this device names any more. */
export async function forgetFile(owner: SecureStorage, pair: string) {
  const { filePath } = getFileInfo(pair)
  try {
    if (filePath) await deleteFile(filePath)
    owner.remove(keyOf(pair))
  } catch (error) {
    logFailure('[FILES] A copy is still here', error)
  }
}
