/*
 * Transfers files in a browser. A download is fetched, counted while it streams and stored through
 * `browserFiles` once it is complete. An upload reads all its parts into a form and sends that
 * with an XMLHttpRequest, which a signal can abort. Answers with a failing status go to
 * `readReply`.
 */
import { HttpFailure, localAddress } from '../http'
import { readReply, type WireReply } from '../http/client'
import { relayedHeaders } from '../http/relay'

import { files, readFile, writeFile } from './browserFiles'
import type { Transfer, UploadFile, UploadRequest } from './contract'
import { reportShare } from './progress'

export * from './contract'
export { files }

interface SendOptions {
  report(done: number, total: number): void
  signal: AbortSignal
}

const cancelled = () => new HttpFailure('The upload was cancelled')

/** Counts the bytes as they pass. */
function counted(reply: Response, report: (done: number, total: number) => void) {
  // A missing header counts as 0, and `reportShare` reports nothing without a total.
  const total = Number(reply.headers.get('content-length'))
  let received = 0
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, controller) {
      received += chunk.length
      report(received, total)
      // Each chunk has to be passed on, or the content would be missing from the new response.
      controller.enqueue(chunk)
    },
  })
  // The new response has status 200 whatever the server said, so callers must ask the original one
  // for its status. The headers come along because the blob takes its type from them.
  return new Response(reply.body?.pipeThrough(counter) ?? null, { headers: reply.headers })
}

const readPart = async (content: UploadFile | string) =>
  typeof content === 'string' ? content : new File([await readFile(content.path)], content.name, { type: content.type })

async function formOf(parts: UploadRequest['parts']) {
  // The files are read side by side, but `Promise.all` keeps their order, so each content still
  // matches its name by index below.
  const contents = await Promise.all(parts.map(([, content]) => readPart(content)))
  const form = new FormData()
  for (const [index, [name]] of parts.entries()) form.append(name, contents[index] ?? '')
  return form
}

/** Not `fetch`: it does not tell how much has been sent. */
const exchange = (address: string, headers: Record<string, string>, form: FormData, options: SendOptions) =>
  new Promise<WireReply>((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('POST', address)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.upload.addEventListener('progress', ({ loaded, total }) => options.report(loaded, total))
    // "load" comes for every status, refusals too, so the status goes along for `readReply` to
    // judge.
    request.addEventListener('load', () => resolve({ status: request.status, headers: {}, text: request.responseText }))
    request.addEventListener('error', () => reject(new HttpFailure('Network request failed')))
    request.addEventListener('abort', () => reject(cancelled()))
    // Aborting the request fires its "abort" event, and that rejects the promise.
    options.signal.addEventListener('abort', () => request.abort())
    request.send(form)
  })

async function sendForm({ address, headers = {}, parts, onProgress }: UploadRequest, signal: AbortSignal) {
  const form = await formOf(parts)
  // A signal that was aborted while the files were read doesn't fire again for a later listener.
  // Nothing may wait between this check and the listener in `exchange`, or a cancel in that gap
  // would be lost.
  if (signal.aborted) throw cancelled()
  const options = { report: reportShare(onProgress), signal }
  readReply(await exchange(localAddress(address), relayedHeaders(headers), form, options))
}

export const transfer: Transfer = {
  async download({ address, headers = {}, path, onProgress }) {
    // Any other address is a path or a picker's address, which is copied without the network and
    // without progress.
    if (!/^https?:/i.test(address)) {
      await files.copy(address, path)
      return
    }
    let reply: Response
    let content: Blob
    try {
      reply = await fetch(localAddress(address), { headers: relayedHeaders(headers), credentials: 'omit' })
      // Stays inside the `try`, as the connection can also break while the content streams in.
      content = await counted(reply, reportShare(onProgress)).blob()
    } catch {
      throw new HttpFailure('Network request failed')
    }
    // Must come before the writing and relies on `readReply` throwing, or the server's error text
    // would be stored as the file.
    if (!reply.ok) readReply({ status: reply.status, headers: {}, text: await content.text() })
    await writeFile(path, content)
  },

  /** Without an ending: a browser opens files by the type that they were sent with. */
  async downloadNamed({ folder, ...request }) {
    const path = `${folder}/${new URL(request.address).pathname.split('/').at(-1)}`
    await transfer.download({ ...request, path })
    return path
  },

  upload(request) {
    const controller = new AbortController()
    return { done: sendForm(request, controller.signal), cancel: () => controller.abort() }
  },
}
