export { OfflineUseScreen } from './OfflineUseScreen'
export { OfflinePendingUploadsScreen } from './OfflinePendingUploadsScreen'
export { UploadsRow } from './UploadsRow'
