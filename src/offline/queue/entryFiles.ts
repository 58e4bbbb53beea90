import { deleteFile, filePair, filePairsIn, getFileInfo, hasFile, replaceFilePairs, uploadFormFile } from '@/files'
import { type Event, UPLOAD_FIELD_TYPES } from '@/forms/engine'
import { i18n } from '@/i18n'
import type { OfflineQueueEntry } from '@/storage'

import { openFormOf, readEvent } from './queuedEntry'
import { Unsendable } from './Unsendable'

interface FileForm {
  readonly formFields: readonly { readonly name: string; readonly formItemType?: string | undefined }[]
}

const fileFieldsOf = ({ formFields }: FileForm) =>
  formFields.filter(({ formItemType }) => UPLOAD_FIELD_TYPES.includes(formItemType)).map(({ name }) => name)

const pairsOf = ({ values }: Event, form: FileForm) => fileFieldsOf(form).flatMap((name) => filePairsIn(values[name]))

interface Sending {
  apiToken: string | null
  /** The copy that the device keeps of a database record's file. */
  findCopy: (pair: string) => string | undefined
  /** By pair, those that the server has already; empty for those that it doesn't get. */
  sentFiles: Readonly<Record<string, string>>
  onSent: (pair: string, stored: string) => void
}

/** Sends the files that are on this device alone, and gives the entry with the pairs that the server has for them. */
export async function sendFiles(event: Event, form: FileForm, { apiToken, findCopy, sentFiles, onSent }: Sending) {
  const sent: Record<string, string> = { ...sentFiles }
  for (const pair of pairsOf(event, form)) {
    if (sent[pair] !== undefined) continue
    const copy = findCopy(pair)
    const { fileFullName, filePath, fileType, isLocal } = getFileInfo(copy ?? pair)
    const isHere = filePath !== '' && (await hasFile(filePath))
    if (isHere) {
      const { id, name } = await uploadFormFile({ fileName: fileFullName, filePath, fileType }, { apiToken })
      sent[pair] = filePair(id, name)
      onSent(pair, sent[pair])
    } else if (isLocal && !copy) {
      throw new Unsendable(i18n.t('errors.file-missing', { fileName: fileFullName }), pair)
    }
  }
  const files = fileFieldsOf(form).map((name) => [
    name,
    replaceFilePairs(event.values[name], (pair) => sent[pair] ?? pair),
  ])
  return event.with({ values: { ...event.values, ...Object.fromEntries(files) } })
}

const copyOf = (pair: string) => getFileInfo(pair).filePath

/** The paths of the files that were copied for the entry alone. */
export function copiesOf(entry: OfflineQueueEntry) {
  if (!entry.data) return []
  const event = readEvent(entry)
  // Most entries have none, and it takes a while to read a form.
  if (!filePairsIn(Object.values(event.values)).some(copyOf)) return []
  return pairsOf(event, openFormOf(entry)).map(copyOf).filter(Boolean)
}

/**
 * Also those that it held before it was changed. A copy that another entry of the queue holds stays: the version before
 * has given all files of one name the same copy.
 */
export async function deleteFilesOf(entry: OfflineQueueEntry, queue: readonly OfflineQueueEntry[]) {
  const paths = [...copiesOf(entry), ...(entry.removedFiles ?? [])]
  const held = new Set(paths.length > 0 ? queue.filter(({ id }) => id !== entry.id).flatMap(copiesOf) : [])
  await Promise.all(paths.filter((path) => !held.has(path)).map(deleteFile))
}
