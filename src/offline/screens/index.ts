export { OfflineUseScreen } from './OfflineUseScreen'
export { OfflinePendingUploadsScreen } from './OfflinePendingUploadsScreen'
