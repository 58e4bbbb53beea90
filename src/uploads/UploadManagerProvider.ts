import { createHolder } from '@/state'

interface Uploads {
  cancelAllUploads: () => void
}

const NO_UPLOADS: Uploads = { cancelAllUploads: () => {} }

export const [UploadManagerProvider, useUploadManager] = createHolder({
  outside: NO_UPLOADS,
  create: () => NO_UPLOADS,
})
