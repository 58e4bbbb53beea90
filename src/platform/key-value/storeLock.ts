import * as SecureStore from 'expo-secure-store'
import { Platform } from 'react-native'
import { createMMKV } from 'react-native-mmkv'

import { crypto } from '../crypto'

/** The file of an encrypted store, and what opens it. */
interface Lock {
  id: string
  encryptionKey: string
}

const ENTRY = 'storeKey'

/** 24 random bytes are 32 characters of base64, the longest key that the store takes. */
const newKey = () => btoa(String.fromCharCode(...crypto.randomBytes(24)))

/**
 * The lock is readable while the device is locked, since the system wakes the app for messages then, and moves to a new
 * phone together with the store. There are two of each: Android deletes an entry that it fails to decipher once.
 */
const placesOf = (service: string) =>
  [service, `${service}-copy`].map((keychainService) => ({
    keychainService,
    keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK,
  }))

/** Gives nothing only when the device is sure to have none. */
function findLock(service: string): Lock | undefined {
  const failures: unknown[] = []
  const empty = []
  for (const place of placesOf(service)) {
    try {
      const text = SecureStore.getItem(ENTRY, place)
      if (text) {
        for (const other of empty) SecureStore.setItem(ENTRY, text, other)
        return JSON.parse(text)
      }
      empty.push(place)
    } catch (error) {
      failures.push(error)
    }
  }
  if (failures.length > 0) throw failures[0]
  return undefined
}

const LOST = 'lost'
const LONGEST_FAILURE = 10 * 60_000

/**
 * Some Android phones never read an entry again, as after an update of the system: nobody would get in any more. An
 * iPhone only reads nothing between a restart and the first unlocking, however long that takes.
 */
const isForGood = (since: number) => Platform.OS === 'android' && Date.now() - since >= LONGEST_FAILURE

/**
 * A lock belongs to one file. Where it is lost, as some backups bring a store back without it, the store goes on in a new
 * file, and the old one stays as it is. Throws when the keystore fails for a moment.
 */
export function lockOf(name: string, service: string): Lock {
  /** By service, since when the keystore has failed at it. */
  const failures = createMMKV({ id: 'keystoreFailures' })
  const since = failures.getString(service)
  const next = `${service}-next`
  if (since === LOST) return lockOf(name, next)
  try {
    const known = findLock(service)
    if (since) failures.remove(service)
    if (known) return known
  } catch (error) {
    const isLost = isForGood(Number(since ?? Date.now()))
    failures.set(service, isLost ? LOST : (since ?? String(Date.now())))
    if (isLost) return lockOf(name, next)
    throw error
  }
  const lock = { id: `${name}_${Date.now()}`, encryptionKey: newKey() }
  for (const place of placesOf(service)) SecureStore.setItem(ENTRY, JSON.stringify(lock), place)
  return lock
}
