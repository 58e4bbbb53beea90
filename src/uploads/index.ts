/** Files on their way to the server. Still to be built: nothing is sent. */
export { UploadManagerProvider, useUploadManager } from './UploadManagerProvider'
