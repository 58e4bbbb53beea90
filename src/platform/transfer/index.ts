/*
 * Transfers files on the phones with expo-file-system. A download arrives in a temporary file and
 * is then moved to its path, while a named one goes straight into its folder, where the library
 * picks the name. An upload first writes the whole form into a file and then sends that. Failures
 * of the transfers pass through `asHttpFailure`, so callers meet one kind.
 */
import { Directory, File } from 'expo-file-system'

import { localAddress } from '../http'
import { readReply } from '../http/client'

import type { Transfer, UploadRequest } from './contract'
import { asHttpFailure } from './failures'
import { writeFormFile } from './formFile'
import { addressOf, fileAt, files, pathOf, placeFor, temporaryFile } from './localFiles'
import { reportShare } from './progress'

export * from './contract'
export { files }

async function sendForm({ address, headers, parts, onProgress }: UploadRequest, signal: AbortSignal) {
  const report = reportShare(onProgress)
  // Stands before the `try` because `writeFormFile` deletes its own form when writing fails; from
  // here on the form is this method's to delete.
  const { form, contentType } = await writeFormFile(parts)
  try {
    // The form's "Content-Type" comes after the caller's headers and replaces theirs: the server
    // needs its boundary to tell the parts from each other.
    const { body, ...reply } = await form.upload(localAddress(address), {
      headers: { ...headers, 'Content-Type': contentType },
      // The usual one waits for a lost connection to come back.
      sessionType: 'foreground',
      onProgress: ({ bytesSent, totalBytes }) => report(bytesSent, totalBytes),
      signal,
    })
    readReply({ ...reply, text: body })
  } finally {
    // Runs after success, refusal and cancelling alike, so no form stays behind.
    form.delete()
  }
}

export const transfer: Transfer = {
  async download({ address, headers, path, onProgress }) {
    const report = reportShare(onProgress)
    // If the app ends on the way, nothing that looks whole stays at the path.
    const arriving = temporaryFile()
    try {
      if (/^https?:/i.test(address)) {
        await File.downloadFileAsync(localAddress(address), arriving, {
          ...(headers && { headers: { ...headers } }),
          onProgress: ({ bytesWritten, totalBytes }) => report(bytesWritten, totalBytes),
        })
      } else {
        await fileAt(address).copy(arriving, { overwrite: true })
      }
      // `placeFor` makes the folder, and a file already standing there is replaced only now, when
      // the new one is complete.
      await arriving.move(placeFor(path), { overwrite: true })
    } catch (failure) {
      // There may be no file yet when the transfer failed early, so deleting asks first.
      if (arriving.exists) arriving.delete()
      throw asHttpFailure(failure)
    }
  },

  async downloadNamed({ address, headers, folder }) {
    await files.makeFolder(folder)
    try {
      // Given a folder instead of a file, the library takes the name from the answer; `idempotent`
      // lets it replace a file of that name.
      const file = await File.downloadFileAsync(localAddress(address), new Directory(addressOf(folder)), {
        ...(headers && { headers: { ...headers } }),
        idempotent: true,
      })
      return pathOf(file)
    } catch (failure) {
      throw asHttpFailure(failure)
    }
  },

  upload(request) {
    const controller = new AbortController()
    // `sendForm` is async, so a failure while writing the form also ends up here as a rejection.
    const done = sendForm(request, controller.signal).catch((failure: unknown) => {
      throw asHttpFailure(failure)
    })
    return { done, cancel: () => controller.abort() }
  },
}
