import type { OpenKeyValueStore } from './contract'

export * from './contract'

const prefixOf = (name: string) => `${encodeURIComponent(name)}/`

const keysOf = (prefix: string) => Object.keys(localStorage).filter((key) => key.startsWith(prefix))

/**
 * Keeps the stores in the browser's local storage, as plain text: a browser has no place for a key that its own
 * scripts could not read. A write past the browser's limit throws.
 */
export const openStore: OpenKeyValueStore = (name) => {
  const prefix = prefixOf(name)
  return {
    // An empty store is none.
    isNew: keysOf(prefix).length === 0,
    get: (key) => localStorage.getItem(prefix + key) ?? undefined,
    set: (key, text) => localStorage.setItem(prefix + key, text),
    remove: (key) => localStorage.removeItem(prefix + key),
    clear: () => keysOf(prefix).forEach((key) => localStorage.removeItem(key)),
    keys: () => keysOf(prefix).map((key) => key.slice(prefix.length)),
  }
}
