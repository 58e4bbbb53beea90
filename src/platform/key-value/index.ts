import * as SecureStore from 'expo-secure-store'
import { createMMKV, deleteMMKV, existsMMKV } from 'react-native-mmkv'

import { crypto } from '../crypto'

import type { KeyValueOptions, OpenKeyValueStore, StoreExists } from './contract'

export * from './contract'

const KEY_NAME = 'storeKey'

/** 24 random bytes are 32 characters of base64, the longest key that the store takes. */
const newKey = () => btoa(String.fromCharCode(...crypto.randomBytes(24)))

/**
 * The store's key, made at its first opening. It is readable while the device is locked, since the system wakes the
 * app for messages then, and moves to a new phone together with the store.
 */
function keptKey(name: string, keychainService: string) {
  const options = { keychainService, keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK }
  const kept = SecureStore.getItem(KEY_NAME, options)
  if (kept) return kept
  // Some backups bring a store back without its key. What is written behind such remains can't be read again either.
  deleteMMKV(name)
  const key = newKey()
  SecureStore.setItem(KEY_NAME, key, options)
  return key
}

const encryption = (name: string, { encryptionKey, keychainService }: KeyValueOptions) =>
  ({ encryptionKey: encryptionKey || keptKey(name, keychainService || name), encryptionType: 'AES-256' }) as const

export const storeExists: StoreExists = existsMMKV

export const openStore: OpenKeyValueStore = (name, options = {}) => {
  const store = createMMKV({
    id: name,
    // Otherwise a damaged file is thrown away whole, with every entry that waits in it.
    recoveryStrategy: 'recover-on-error',
    ...(options.encrypted && encryption(name, options)),
  })
  return {
    get: (key) => store.getString(key),
    set: (key, text) => store.set(key, text),
    remove: (key) => void store.remove(key),
    clear: () => store.clearAll(),
    keys: () => store.getAllKeys(),
  }
}
