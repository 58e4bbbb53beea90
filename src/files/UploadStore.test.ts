import { observable } from 'mobx'

import { kelvoraAPI } from '@/api'
import { HttpFailure } from '@/platform/http'
import { answerRequests } from '@/platform/http/double'
import { startedUploads, storedFiles } from '@/platform/transfer/double'

import { UploadStore } from './UploadStore'

const uploader = observable<{ accountId: number | null; getApiToken: () => string }>(
  { accountId: 1, getApiToken: () => 'token' },
  {},
  { deep: false },
)
const photo = (uploadId: string, isOfflineEntry = false) => ({
  uploadId,
  fileName: 'image.jpg',
  filePath: `/picked/${uploadId}`,
  isOfflineEntry,
})

const stored = { id: 7, name: 'image-1.jpg', url: 'https://demo.example.com/file' }
const finished = { uploadStatus: { finished: true }, data: [{ value: stored }] }

let store: UploadStore
let stop = () => {}

beforeEach(() => {
  jest.useFakeTimers()
  jest.spyOn(console, 'warn').mockImplementation()
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('test')
  answerRequests(() => ({ body: finished }))
  startedUploads.length = 0
  uploader.accountId = 1
  store = new UploadStore(uploader)
  stop = store.start()
})

afterEach(() => {
  for (const { uploadId } of store.uploads) store.cancelUploadById(uploadId)
  stop()
  jest.useRealTimers()
})

const queue = (...uploads: Parameters<UploadStore['queueUpload']>[0][]) =>
  uploads.map((upload) => store.queueUpload(upload))
const settle = () => jest.advanceTimersByTimeAsync(1000)
const sentPaths = () => startedUploads.map(({ request }) => Object(request.parts[0]?.[1]).path)
const states = () => store.uploads.map(({ uploadId, status }) => `${uploadId} ${status}`)

test('files go one after the other; one that is taken away stops, and the next has its turn', async () => {
  queue(photo('a'), photo('b'), photo('c'))
  await settle()
  expect(states()).toEqual(['a uploading', 'b waiting', 'c waiting'])
  startedUploads[0]?.request.onProgress?.(40)
  expect(store.findUploadById('a')?.progress).toBe(40)

  store.cancelUploadById('a')
  await settle()
  startedUploads[1]?.finish()
  await settle()
  expect(states()).toEqual(['b done', 'c uploading'])
  expect(store.findUploadById('b')?.stored).toMatchObject({ id: 7, name: 'image-1.jpg' })
})

test('a file can be tried three times; one that was refused at once never is', async () => {
  const [item] = queue(photo('a'), { ...photo('b'), refusal: 'Too large' })
  for (const canRetry of [true, true, false]) {
    await settle()
    startedUploads.at(-1)?.fail(new HttpFailure('Network request failed'))
    await settle()
    expect(item).toMatchObject({ status: 'failed', canRetry })
    if (canRetry) store.retryUploadById('a')
  }
  expect(item?.errorMessage).toBe("Couldn't Upload: Try removing the upload and retrying")
  expect(sentPaths()).toEqual(['/picked/a', '/picked/a', '/picked/a'])
  expect(store.findUploadById('b')).toMatchObject({ status: 'failed', errorMessage: 'Too large', canRetry: false })
})

test('the file of an entry that waits on the device waits there, too', async () => {
  storedFiles.set('/picked/a', 'a knee')
  queue(photo('a', true), photo('gone', true), photo('c'))
  await settle()
  expect(states()).toEqual(['a done', 'gone failed', 'c uploading'])
  const { id = 0, url = '' } = store.findUploadById('a')?.stored ?? {}
  expect(storedFiles.get(url)).toBe('a knee')
  expect(id).toBeGreaterThan(0)
  expect(sentPaths()).toEqual(['/picked/c'])
})

test('a file that arrives just as its entry is to wait here waits here, too', async () => {
  storedFiles.set('/picked/a', 'a knee')
  queue(photo('a'))
  await settle()
  startedUploads[0]?.finish()
  await jest.advanceTimersByTimeAsync(100)
  store.keepOnDeviceById('a')
  await settle()
  expect(states()).toEqual(['a done'])
  expect(storedFiles.get(store.findUploadById('a')?.stored?.url ?? '')).toBe('a knee')
})

test('whoever has to sign in again loses no file', async () => {
  queue(photo('a'), photo('b'))
  await settle()
  uploader.accountId = null
  kelvoraAPI.setSessionToken('another')
  startedUploads[0]?.finish()
  await settle()
  expect(states()).toEqual(['a waiting', 'b waiting'])

  uploader.accountId = 1
  await settle()
  expect(states()).toEqual(['a uploading', 'b waiting'])

  answerRequests(() => ({ body: { __is_rpc_exception__: true, type: 'NotLoggedInException' } }))
  startedUploads.at(-1)?.finish()
  await settle()
  expect(states()).toEqual(['a failed', 'b failed'])
  expect(store.findUploadById('a')).toMatchObject({ canRetry: true, errorMessage: 'Sign in again to send it' })
  answerRequests(() => ({ body: finished }))
  uploader.accountId = null
  uploader.accountId = 1
  await settle()
  expect(states()).toContain('a uploading')
  expect(store.findUploadById('a')?.errorMessage).toBe('')
})

test("nobody sends another one's files", async () => {
  queue(photo('a'), photo('b'))
  await settle()
  uploader.accountId = null
  uploader.accountId = 2
  queue(photo('c'))
  await settle()
  expect(states()).toEqual(['c uploading'])
  expect(sentPaths()).toEqual(['/picked/a', '/picked/c'])
})
