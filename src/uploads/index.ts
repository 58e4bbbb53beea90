/** Files on their way to the server, and where users take them from. */
export { handleFileUploadSelect } from './handleFileUploadSelect'
export type { UploadItem } from './UploadItem'
export { UploadManagerProvider, useUploadManager } from './UploadManagerProvider'
export { UploadStore } from './UploadStore'
