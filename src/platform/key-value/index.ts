import { createMMKV, existsMMKV } from 'react-native-mmkv'

import type { KeyValueOptions, KeyValueStore, OpenKeyValueStore } from './contract'
import { readFormerStore } from './formerPlaces'
import { findDetour, lockOf } from './storeLock'

export * from './contract'

function fileOf(name: string, { encrypted, encryptionKey, keychainService = name }: KeyValueOptions) {
  if (!encrypted) return { id: name }
  const lock = encryptionKey ? { id: name, encryptionKey } : lockOf(name, keychainService)
  return { ...lock, encryptionType: 'AES-256' } as const
}

function findMeanwhile(name: string, { encrypted, encryptionKey, keychainService = name }: KeyValueOptions) {
  const detour = encrypted && !encryptionKey ? findDetour(keychainService) : undefined
  if (!detour) return undefined
  try {
    const store: KeyValueStore = openStore(name, { encrypted: true, keychainService: detour.service })
    const clear = () => {
      store.clear()
      detour.end()
    }
    return { ...store, clear }
  } catch {
    // Its own lock fails now. The next start tries again.
    return undefined
  }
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
    meanwhile: findMeanwhile(name, options),
    get: (key) => store.getString(key),
    set: (key, text) => store.set(key, text),
    remove: (key) => void store.remove(key),
    clear: () => store.clearAll(),
    keys: () => store.getAllKeys(),
  }
}
