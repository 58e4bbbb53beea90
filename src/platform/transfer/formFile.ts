// Every piece waits for the one before it.
/* oxlint-disable no-await-in-loop */
import { type File, FileMode, type FileHandle } from 'expo-file-system'

import type { UploadFile, UploadRequest } from './contract'
import { fileAt, temporaryFile } from './localFiles'

const CHUNK = 1024 * 1024

const quote = (name: string) => name.replaceAll('"', '%22').replaceAll(/[\r\n]+/g, ' ')

function headOf(name: string, content: UploadFile | string) {
  const disposition = `Content-Disposition: form-data; name="${quote(name)}"`
  if (typeof content === 'string') return `${disposition}\r\n\r\n`
  return `${disposition}; filename="${quote(content.name)}"\r\nContent-Type: ${quote(content.type)}\r\n\r\n`
}

/** In pieces: a recording can be larger than the memory that an app gets. */
async function append(source: File, output: FileHandle) {
  const input = source.open(FileMode.ReadOnly)
  try {
    let chunk = await input.readBytes(CHUNK)
    while (chunk.length) {
      await output.writeBytes(chunk)
      chunk = await input.readBytes(CHUNK)
    }
  } finally {
    input.close()
  }
}

export async function appendFile(path: string, output: FileHandle) {
  if (!path.startsWith('content:')) return append(fileAt(path), output)
  // Another app may give it bit by bit, and the library reads nothing of a file that tells no size.
  const copy = temporaryFile()
  try {
    await fileAt(path).copy(copy, { overwrite: true })
    return await append(copy, output)
  } finally {
    if (copy.exists) copy.delete()
  }
}

/** Writes a form with its parts into a file, which the system then sends by itself. The caller deletes the file. */
export async function writeFormFile(parts: UploadRequest['parts']) {
  const form = temporaryFile()
  const boundary = `part-${Math.random().toString(36).slice(2)}-${Date.now()}`
  form.create()
  const output = form.open(FileMode.WriteOnly)
  const write = (text: string) => output.writeBytes(new TextEncoder().encode(text))
  try {
    for (const [name, content] of parts) {
      await write(`--${boundary}\r\n${headOf(name, content)}`)
      await (typeof content === 'string' ? write(content) : appendFile(content.path, output))
      await write('\r\n')
    }
    await write(`--${boundary}--\r\n`)
  } catch (failure) {
    form.delete()
    throw failure
  } finally {
    output.close()
  }
  return { form, contentType: `multipart/form-data; boundary=${boundary}` }
}
