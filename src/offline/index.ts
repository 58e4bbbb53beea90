export { asAcceptedTerm } from './acceptedTerms'
export { OfflineProvider, useOffline } from './OfflineProvider'
export { OfflineStore } from './OfflineStore'
export { UploadManagerProvider } from './UploadManagerProvider'
