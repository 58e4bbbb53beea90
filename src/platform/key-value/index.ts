import * as SecureStore from 'expo-secure-store'
import { createMMKV, existsMMKV } from 'react-native-mmkv'

import { crypto } from '../crypto'

import type { KeyValueOptions, OpenKeyValueStore } from './contract'
import { readFormerStore } from './formerPlaces'

export * from './contract'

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
const placesOf = (keychainService: string) =>
  [keychainService, `${keychainService}-copy`].map((service) => ({
    keychainService: service,
    keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK,
  }))

/** Gives nothing only when the device is sure to have none. */
function findLock(keychainService: string): Lock | undefined {
  const failures: unknown[] = []
  const empty = []
  for (const place of placesOf(keychainService)) {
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

/**
 * A lock belongs to one file. Where it is lost, as some backups bring a store back without it, the store goes on in a new
 * file, and the old one stays as it is.
 */
function lockOf(name: string, keychainService: string) {
  const known = findLock(keychainService)
  if (known) return known
  const lock = { id: `${name}_${Date.now()}`, encryptionKey: newKey() }
  for (const place of placesOf(keychainService)) SecureStore.setItem(ENTRY, JSON.stringify(lock), place)
  return lock
}

function fileOf(name: string, { encrypted, encryptionKey, keychainService = name }: KeyValueOptions) {
  if (!encrypted) return { id: name }
  const lock = encryptionKey ? { id: name, encryptionKey } : lockOf(name, keychainService)
  return { ...lock, encryptionType: 'AES-256' } as const
}

export const openStore: OpenKeyValueStore = (name, options = {}) => {
  const file = fileOf(name, options)
  const isNew = !existsMMKV(file.id)
  // Before the new file is there: when this fails, the next opening tries it again.
  const formerTexts = isNew ? readFormerStore(name) : {}
  // Otherwise a damaged file is thrown away whole, with every entry that waits in it.
  const store = createMMKV({ ...file, recoveryStrategy: 'recover-on-error' })
  for (const [key, text] of Object.entries(formerTexts)) store.set(key, text)
  return {
    isNew: isNew && store.getAllKeys().length === 0,
    get: (key) => store.getString(key),
    set: (key, text) => store.set(key, text),
    remove: (key) => void store.remove(key),
    clear: () => store.clearAll(),
    keys: () => store.getAllKeys(),
  }
}
