/*
 * Gives flags that tests switch with setFlag, whatever contexts were identified; identify only
 * records them.
 */
import { useSyncExternalStore } from 'react'

import { createEvent } from '../event'

import type { FlagContexts, Flags } from './contract'

export * from './contract'

const values = new Map<string, boolean>()
const change = createEvent()

/** Each call's contexts, the newest last. */
export const identifiedContexts: FlagContexts[] = []

export function setFlag(key: string, value: boolean) {
  values.set(key, value)
  // Comes after the write: on this signal React reads the value again, and renders the callers for
  // which it differs.
  change.fire()
}

export const flags: Flags = {
  createClient: () => ({
    async identify(contexts) {
      identifiedContexts.push(contexts)
    },
    close: async () => {},
  }),
  Provider: ({ children }) => children,
  useFlag: (key) => useSyncExternalStore(change.subscribe, () => values.get(key) ?? false),
}
