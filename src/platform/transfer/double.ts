/*
 * Plays the device's files and the server in memory, so that tests can set up contents and look at
 * what was done. Downloads take from the served contents and put into the stored ones. Uploads are
 * only recorded, and stay open until a test ends them, the app cancels them or a set delivery
 * settles them.
 */
import { HttpFailure } from '../http/contract'

import type { FileSystem, Transfer, UploadRequest } from './contract'

export * from './contract'

/** The device's files: their content by their path. */
export const storedFiles = new Map<string, string>()
/** What servers hold, by address. Everything else cannot be downloaded. */
export const servedFiles = new Map<string, string>()
export const openedFiles: string[] = []

/** An upload under way; a test ends it. */
export interface RunningUpload {
  request: UploadRequest
  finish(): void
  fail(failure: Error): void
}

/** Every upload that was started, the newest last. */
export const startedUploads: RunningUpload[] = []

type Delivery = (request: UploadRequest) => Promise<void>

let deliver: Delivery | undefined

/** From now on every upload ends by itself, as it is delivered. */
export function deliverUploads(delivery?: Delivery) {
  // Called without a delivery, it makes uploads started later wait for the test again.
  deliver = delivery
}

const plain = (path: string) => path.replace(/^file:\/\//, '')
/**
 * Takes the path first and gives a check for one known key, which fits `some` and `filter`. A
 * folder matches through the files below it, since the map holds no folders.
 */
const isWithin = (path: string) => (known: string) => known === plain(path) || known.startsWith(`${plain(path)}/`)

function read(path: string) {
  const content = storedFiles.get(plain(path))
  if (content === undefined) throw new Error('No such file')
  return content
}

export const files: FileSystem = {
  cacheFolder: '/cache',
  downloadsFolder: '/downloads',
  locate: plain,
  addressForView: async (path) => `file://${plain(path)}`,
  exists: async (path) => [...storedFiles.keys()].some(isWithin(path)),
  makeFolder: async () => {},
  async copy(from, to) {
    storedFiles.set(plain(to), read(from))
  },
  async move(from, to) {
    // `read` throws for a missing file before anything is changed.
    storedFiles.set(plain(to), read(from))
    storedFiles.delete(plain(from))
  },
  async remove(path) {
    for (const known of [...storedFiles.keys()].filter(isWithin(path))) storedFiles.delete(known)
  },
  totalSpace: async () => 64e9,
  freeSpace: async () => 16e9,
  async open(path) {
    read(path)
    openedFiles.push(plain(path))
    return true
  },
}

export const transfer: Transfer = {
  async download({ address, path, onProgress }) {
    if (!/^https?:/i.test(address)) {
      await files.copy(address, path)
      return
    }
    const content = servedFiles.get(address)
    if (content === undefined) throw new HttpFailure('', { status: 404, headers: {}, body: undefined })
    // One report in the middle, before the content is stored, lets a test see a download on its
    // way.
    onProgress?.(50)
    storedFiles.set(plain(path), content)
  },
  async downloadNamed({ folder, ...request }) {
    const path = `${folder}/${new URL(request.address).pathname.split('/').at(-1)}`
    await transfer.download({ ...request, path })
    return path
  },
  upload(request) {
    const { promise, resolve, reject } = Promise.withResolvers<void>()
    // Recorded before `upload` returns, so a test finds the entry at once.
    startedUploads.push({ request, finish: resolve, fail: reject })
    deliver?.(request).then(resolve, reject)
    // A promise settles once, so cancelling after the end changes nothing, and neither does
    // finishing after a cancel.
    return { done: promise, cancel: () => reject(new HttpFailure('The upload was cancelled')) }
  },
}
