/*
 * Provides an UploadStore built from the given uploader; the one for outside has no account, so it
 * sends nothing.
 */
import { createHolder } from '@/state'

import { type Uploader, UploadStore } from './UploadStore'

export const [UploadManagerProvider, useUploadManager] = createHolder({
  outside: new UploadStore({ account: null, getApiToken: () => null }),
  useParts: ({ uploader }: { uploader: Uploader }) => uploader,
  create: (uploader) => new UploadStore(uploader),
  start: (store) => store.start(),
})
