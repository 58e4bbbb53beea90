import { createHolder } from '@/state'
import { CurrentStorage, useSecureStorage } from '@/storage'

import { OfflineStore } from './OfflineStore'

export const [OfflineProvider, useOffline] = createHolder({
  outside: new OfflineStore(new CurrentStorage()),
  useParts: useSecureStorage,
  create: (current) => new OfflineStore(current),
  start: (store) => store.start(),
})
