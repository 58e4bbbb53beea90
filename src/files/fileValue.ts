import { type EventValue, isList, readFilePairs } from '@/forms/engine'

import { readCopyPath } from './cachedCopies'
import { getFileType, splitName, truncateFileName } from './fileNames'

export { readFilePairs }

/**
 * A form keeps its files as pairs of an id and a name, all joined by "|". In an entry that was made offline, the id is a
 * temporary one, and in place of the name stands the path of a copy on this device.
 */
export const filePair = (id: number | string, nameOrPath: string) => `${id}|${nameOrPath}`

/** Of one field, of a table's column, or of all athletes of a group. */
export type FileValue = EventValue | Date | undefined

export function filePairsIn(value: FileValue): string[] {
  if (isList(value)) return value.flatMap(filePairsIn)
  return typeof value === 'string' ? readFilePairs(value) : []
}

/** Puts other pairs in the places of those that a value holds. Null takes one out. */
export function replaceFilePairs(value: FileValue, change: (pair: string) => string | null): EventValue {
  if (isList(value)) return value.map((part) => replaceFilePairs(part, change))
  if (value === undefined || value instanceof Date) return null
  const pairs = filePairsIn(value)
  return pairs.length > 0 ? pairs.flatMap((pair) => change(pair) || []).join('|') : value
}

export interface FileInfo {
  id: string
  fileFullName: string
  fileExt: string | undefined
  fileType: string
  fileNameTruncated: string
  /** The server has never had the file: it is a copy on this device, or on the one that the entry was made on. */
  isLocal: boolean
  /** Of the copy; empty for a file on the server, and where the app has no business. */
  filePath: string
}

export function getFileInfo(pair: string): FileInfo {
  const [id = '', place = ''] = pair.split('|')
  const copy = readCopyPath(place)
  const fileFullName = copy?.name ?? place
  const { stem, extension } = splitName(fileFullName)
  return {
    id,
    fileFullName,
    fileExt: extension,
    fileType: getFileType(extension),
    fileNameTruncated: truncateFileName(stem, extension),
    isLocal: copy !== undefined,
    filePath: copy?.path ?? '',
  }
}

/** Not so for a copy on this device, nor for a file on its way: the server's ids are numbers. */
export function isOnServer(pair: string) {
  const { id, isLocal } = getFileInfo(pair)
  return !isLocal && /^\d+$/.test(id)
}
