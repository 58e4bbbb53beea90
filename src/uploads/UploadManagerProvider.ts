import { useUser } from '@/session'
import { createHolder } from '@/state'

import { UploadStore } from './UploadStore'

export const [UploadManagerProvider, useUploadManager] = createHolder({
  outside: new UploadStore({ user: null, getApiV1Token: () => null }),
  useParts: useUser,
  create: (user) => new UploadStore(user),
  start: (store) => store.start(),
})
