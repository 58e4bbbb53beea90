import {
  AddedFile,
  FileMissing,
  type FileOwner,
  filePair,
  filePairsIn,
  getFileInfo,
  hasFile,
  isOnServer,
  recordedFiles,
  recordFile,
  replaceFilePairs,
  storedPairOf,
  uploadFormFile,
} from '@/files'
import { Event, type EventRecord, UPLOAD_FIELD_TYPES } from '@/forms/engine'
import type { OfflineQueueEntry, SecureStorage } from '@/storage'

import { openFormOf, readEvent } from './queuedEntry'
import { Unsendable } from './Unsendable'

interface FileForm {
  readonly formFields: readonly { readonly name: string; readonly formItemType?: string | undefined }[]
}

const fileFieldsOf = ({ formFields }: FileForm) =>
  formFields.filter(({ formItemType }) => UPLOAD_FIELD_TYPES.includes(formItemType)).map(({ name }) => name)

const pairsOf = ({ values }: Event, form: FileForm) => fileFieldsOf(form).flatMap((name) => filePairsIn(values[name]))

interface Sending {
  /** Whose entry it is. */
  owner: FileOwner
  /** Asked before each file, and throws when the entry can't be sent any more. */
  getApiToken: () => string | null
  /** The copy that the device keeps of a database record's file. */
  findCopy: (pair: string) => string | undefined
  /** By pair, what was sent for this entry alone; empty for a file that it is sent without. */
  sentFiles: Readonly<Record<string, string>>
  onSent: (pair: string, stored: string) => void
}

/**
 * The gate in front of every entry that leaves the queue: sends the files that the server doesn't have. Gives what
 * names them in an entry as the server does. Rejects with `Unsendable` when one is neither there nor here.
 */
export async function sendFiles(
  events: readonly Event[],
  form: FileForm,
  { owner, getApiToken, findCopy, sentFiles, onSent }: Sending,
) {
  const sent = new Map(Object.entries(sentFiles))
  for (const pair of new Set(events.flatMap((event) => pairsOf(event, form)))) {
    if (sent.has(pair)) continue
    const { fileFullName: fileName, filePath, fileType } = getFileInfo(findCopy(pair) ?? '')
    const hasCopy = filePath !== '' && (await hasFile(filePath))
    if (!hasCopy && isOnServer(pair)) continue
    const options = { apiToken: getApiToken() }
    const { id, name } = await (hasCopy
      ? uploadFormFile({ fileName, filePath, fileType }, options)
      : new AddedFile(owner, pair).send(options).catch((error: unknown) => {
          throw error instanceof FileMissing ? new Unsendable(error.message, pair) : error
        }))
    sent.set(pair, filePair(id, name))
    // Others have a record, unless the device had no room for it.
    if (hasCopy || !storedPairOf(owner, pair)) onSent(pair, filePair(id, name))
  }
  const storedAs = (pair: string) => sent.get(pair) ?? storedPairOf(owner, pair) ?? pair
  return (event: EventRecord) => {
    const held = fileFieldsOf(form).filter((name) => name in event.values)
    const files = held.map((name) => [name, replaceFilePairs(event.values[name], storedAs)])
    return new Event({ ...event, values: { ...event.values, ...Object.fromEntries(files) } })
  }
}

const isCopy = (pair: string) => getFileInfo(pair).filePath !== ''

/** The version before keeps no records of its copies, and without one nobody would delete them. */
export function recordFormerCopies(entry: OfflineQueueEntry, owner: SecureStorage) {
  try {
    const event = entry.data === null ? null : readEvent(entry)
    // Most entries have none, and it takes a while to read a form.
    const hasCopies = event !== null && filePairsIn(Object.values(event.values)).some(isCopy)
    const held = hasCopies ? pairsOf(event, openFormOf(entry)) : []
    const removed = (entry.removedFiles ?? []).map((path) => filePair(0, path))
    const known = new Set(recordedFiles(owner))
    for (const pair of [...held, ...removed]) if (isCopy(pair) && !known.has(pair)) recordFile(owner, pair, null)
  } catch {
    // It says that it is damaged when it is sent.
  }
}
