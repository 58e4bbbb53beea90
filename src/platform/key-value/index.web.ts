import type { OpenKeyValueStore } from './contract'

export * from './contract'

/**
 * Keeps the stores in the browser's local storage, as plain text: a browser has no place for a key that its own
 * scripts could not read. A write past the browser's limit throws.
 */
export const openStore: OpenKeyValueStore = (name) => {
  const prefix = `${encodeURIComponent(name)}/`
  return {
    get: (key) => localStorage.getItem(prefix + key) ?? undefined,
    set: (key, text) => localStorage.setItem(prefix + key, text),
    remove: (key) => localStorage.removeItem(prefix + key),
    clear() {
      for (const key of Object.keys(localStorage)) if (key.startsWith(prefix)) localStorage.removeItem(key)
    },
  }
}
