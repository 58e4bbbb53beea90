/*
 * Makes a provider and its hook around a `CurrentStorage`, which starts with null when no
 * `incomingStorage` is given.
 */
import { createHolder } from '@/state'

import { CurrentStorage } from './CurrentStorage'
import type { SecureStorage } from './SecureStorage'

export const [StorageProvider, useSecureStorage] = createHolder({
  outside: new CurrentStorage(),
  useParts: (props: { incomingStorage?: SecureStorage }) => props,
  create: ({ incomingStorage }) => new CurrentStorage(incomingStorage),
})
