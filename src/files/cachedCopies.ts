import { downloadFile, logFailure } from '@/api'
import { device } from '@/platform/device'
import { files } from '@/platform/transfer'

import { safeFileName } from './fileNames'

/** The path of every copy holds it, directly before the file's name. Stored entries are read by it. */
const markers = { android: '/offline-entries-cache-', ios: '/offline-entries/', web: '/offline-entries/' }

/** Among the device's own documents: the system never clears them, and an entry can wait for weeks. */
const copiesFolder = () => `${files.downloadsFolder}/kept-files/`

let copies = 0

/** Where the copy of a file will be. Each has a folder of its own, as many photos are called "image.jpg". */
export function placeForCopy(fileName: string) {
  copies += 1
  return `${copiesFolder()}${Date.now()}-${copies}${markers[device.platform]}${safeFileName(fileName)}`
}

export interface CopyRequest {
  fileName: string
  path?: string
  /** On a server, or a path on this device. */
  fileUrl: string
}

/** Those that are still being made, by their paths. */
const underWay = new Map<string, Promise<void>>()

/**
 * Keeps a copy of a file on the device until `deleteFile`. Gives its path, or undefined when it could not be made; then
 * nothing of it stays behind.
 */
export async function cacheFile({ fileName, fileUrl, path = placeForCopy(fileName) }: CopyRequest) {
  const copying = downloadFile({ address: fileUrl, path })
  underWay.set(path, copying)
  try {
    await copying
    return path
  } catch (error) {
    logFailure('[FILES] No copy could be made', error)
    await deleteFile(path).catch(() => {})
    return undefined
  } finally {
    underWay.delete(path)
  }
}

/** What a text of a form's value says of a copy: its file's name and, if it is one of this app's own files, its path. */
export function readCopyPath(path: string) {
  const marker = markers[device.platform]
  const start = path.indexOf(marker)
  const name = start === -1 ? '' : path.slice(start + marker.length)
  if (!name) return undefined
  return { name, path: isOwnFile(path) ? path : '' }
}

/** The version before has kept its copies on Android among all that people download, where only the name tells them. */
const isFormerCopy = (place: string) =>
  device.platform === 'android' && /\/Download\/offline-entries-cache-[^/]+$/.test(place)

/** Values come from the server as well, so what they name may be read, sent and deleted only where the app keeps files. */
function isOwnFile(path: string) {
  const place = files.locate(path)
  const isInside = [files.downloadsFolder, files.cacheFolder].some((folder) => place.startsWith(`${folder}/`))
  return (isInside || isFormerCopy(place)) && !place.split('/').includes('..')
}

/** A copy goes with its folder. Rejects when the device refuses it. */
export async function deleteFile(path: string) {
  const copying = underWay.get(path)
  // It would stand there after all.
  if (copying) await copying.catch(() => {})
  const place = files.locate(path)
  const [folder = ''] = place.startsWith(copiesFolder()) ? place.slice(copiesFolder().length).split('/') : []
  await files.remove(folder ? copiesFolder() + folder : path)
}

/** Whether a copy is still where its path leads. */
export const hasFile = (path: string) => files.exists(path)
