import { createHolder } from '@/state'
import { CurrentStorage, useSecureStorage } from '@/storage'

import { createOffline } from './createOffline'

const [OfflineProvider, useOfflineHolding] = createHolder({
  outside: createOffline(new CurrentStorage()),
  useParts: useSecureStorage,
  create: createOffline,
  start: ({ start }) => start(),
})

export { OfflineProvider }

/** Whether there is a connection, and what the device knows of the user for working without one. */
export const useOffline = () => useOfflineHolding().offline

/** The forms that the device keeps for working without a connection. */
export const useOfflineForms = () => useOfflineHolding().forms

/** The entries that wait for the server. */
export const useOfflineQueue = () => useOfflineHolding().queue

/** What the user had begun and had to leave. */
export const useUnfinishedForms = () => useOfflineHolding().unfinished
