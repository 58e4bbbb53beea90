export { asAcceptedTerm } from './acceptedTerms'
export { NO_OFFLINE_FORMS, type OfflineForms, useOfflineForms } from './offlineForms'
export { OfflineProvider, useOffline } from './OfflineProvider'
export { OfflineStore } from './OfflineStore'
