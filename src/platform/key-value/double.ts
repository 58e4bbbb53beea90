import type { OpenKeyValueStore } from './contract'

export * from './contract'

/** What every store holds, by its name. */
export const storedTexts = new Map<string, Map<string, string>>()

type ChangeListener = (change: 'set' | 'remove', text?: string) => void

let beforeChange: ChangeListener = () => {}

/** Hears of every change before it is made, until the next listener comes. The device refuses to set what it throws at. */
export function watchStores(listener: ChangeListener = () => {}) {
  beforeChange = listener
}

export const openStore: OpenKeyValueStore = (name) => {
  const texts = () => {
    const known = storedTexts.get(name) ?? new Map<string, string>()
    storedTexts.set(name, known)
    return known
  }
  return {
    isNew: !storedTexts.has(name),
    get: (key) => texts().get(key),
    set(key, text) {
      beforeChange('set', text)
      texts().set(key, text)
    },
    remove(key) {
      beforeChange('remove')
      texts().delete(key)
    },
    clear: () => texts().clear(),
    keys: () => [...texts().keys()],
  }
}
