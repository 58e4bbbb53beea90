/** A form's files on this device and on their way to the server, for every room that has to do with them. */
export { cacheFile, deleteFile, hasFile } from './cachedCopies'
export { getFileUrlByIdandEventId } from './fileAddress'
export { getFileIcon, getFileType, isImageFile, safeFileName } from './fileNames'
export { filePair, filePairsIn, getFileInfo, isOnServer, mapFileTexts, readFilePairs } from './fileValue'
export { clearPreviews, fetchPreview, openFile, openResource } from './previews'
export { PROCESSOR_KEYS, type ProcessorKey, type StoredFile, uploadFormFile } from './uploadFormFile'
