export { OfflineProvider, useOffline } from './OfflineProvider'
export type { OfflineStore } from './OfflineStore'
export { UploadManagerProvider } from './UploadManagerProvider'
