/*
 * Drives a real UploadStore against doubles for requests, transfers and stored files. Tests queue
 * files, let fake time pass with settle, end transfers by hand through startedUploads, and then
 * compare the states and the paths that were sent. Signing in and out is played by assigning
 * uploader.account, which the store's reaction observes, and by setting a session token. The
 * doubles and the API object are shared by all tests, so the setup resets them before it starts a
 * new store.
 */
import { observable } from 'mobx'

import { kelvoraAPI } from '@/api'
import { HttpFailure } from '@/platform/http'
import { answerRequests } from '@/platform/http/double'
import { files, startedUploads, storedFiles } from '@/platform/transfer/double'

import { accountStorage, type SecureStorage } from '@/storage'

import { AddedFile } from './AddedFile'
import { UploadStore } from './UploadStore'

const [maya, martin] = [accountStorage(1), accountStorage(2)]
/**
 * Not deep, so that the account storages stay the very objects they are and only the assignment of
 * another account is observed.
 */
const uploader = observable<{ account: SecureStorage | null; getApiToken: () => string }>(
  { account: maya, getApiToken: () => 'token' },
  {},
  { deep: false },
)
const photo = (uploadId: string) => ({ uploadId, fileName: 'image.jpg', filePath: `/picked/${uploadId}` })
/**
 * The owner is whoever is signed in at the time of the call. filePath is the place of the copy, so
 * an entry's file shows up in sentPaths under that path and not under /picked.
 */
const photoOfEntry = (uploadId: string, isOfflineEntry = false) => {
  const added = AddedFile.pick(uploader.account, { name: 'image.jpg', path: `/picked/${uploadId}`, type: 'image/jpeg' })
  return { ...photo(uploadId), filePath: added.filePath, added, isOfflineEntry }
}

const stored = { id: 7, name: 'image-1.jpg', url: 'https://demo.example.com/file' }
const finished = { uploadStatus: { finished: true }, data: [{ value: stored }] }

let store: UploadStore
let stop = () => {}

beforeEach(() => {
  jest.useFakeTimers()
  jest.spyOn(console, 'warn').mockImplementation()
  kelvoraAPI.reset()
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('test')
  answerRequests(() => ({ body: finished }))
  startedUploads.length = 0
  storedFiles.clear()
  uploader.account = maya
  store = new UploadStore(uploader)
  stop = store.start()
})

afterEach(() => {
  // Cancelling replaces the list instead of changing it, so this loop over the former list skips
  // nothing.
  for (const { uploadId } of store.uploads) store.cancelUploadById(uploadId)
  stop()
  jest.useRealTimers()
})

const queue = (...uploads: Parameters<UploadStore['queueUpload']>[0][]) =>
  uploads.map((upload) => store.queueUpload(upload))
/**
 * Advances fake time and lets promises settle in between, which a chain of copy, transfer and
 * answer needs.
 */
const settle = () => jest.advanceTimersByTimeAsync(1000)
const sentPaths = () => startedUploads.map(({ request }) => Object(request.parts[0]?.[1]).path)
const states = () => store.uploads.map(({ uploadId, status }) => `${uploadId} ${status}`)

test('files go one after the other, also after one that is taken away: the server would tell the next one of its end', async () => {
  queue(photo('a'), photo('b'), photo('c'))
  await settle()
  expect(states()).toEqual(['a uploading', 'b waiting', 'c waiting'])
  startedUploads[0]?.request.onProgress?.(60)
  expect(store.findUploadById('a')?.progress).toBe(60)

  store.cancelUploadById('a')
  // The transfer of a hasn't ended yet, so the store still counts as running and b has to wait.
  await settle()
  expect(states()).toEqual(['b waiting', 'c waiting'])
  startedUploads[0]?.finish()
  await settle()
  startedUploads[1]?.finish()
  await settle()
  expect(states()).toEqual(['b done', 'c uploading'])
  expect(store.findUploadById('b')?.stored).toMatchObject({ id: 7, name: 'image-1.jpg' })

  // A long film is only at its beginning.
  store.cancelUploadById('c')
  // Nobody ends the transfer of c here, yet d gets its turn: the wait for a cancelled file is
  // limited.
  queue(photo('d'))
  await jest.advanceTimersByTimeAsync(11_000)
  expect(states()).toEqual(['b done', 'd uploading'])
})

test('a file can be tried three times; one that was refused at once never is', async () => {
  const [item] = queue(photo('a'), { ...photo('b'), refusal: 'Too large' })
  // Each start counts as an attempt, so the third failure reaches the limit of three and takes the
  // retry away.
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

test('the file of an entry that waits on the device waits there, too, whatever is on its way', async () => {
  storedFiles.set('/picked/a', 'a knee').set('/picked/b', 'a hip')
  // The third has nothing at its picked path, so its copy fails. It fails while a is still
  // uploading, because keeping a file doesn't wait for the running transfer.
  const [first, second] = queue(photoOfEntry('a'), photoOfEntry('b'), photoOfEntry('gone', true))
  await settle()
  expect(states()).toEqual(['a uploading', 'b waiting', 'gone failed'])
  expect(store.findUploadById('gone')?.errorMessage).toBe('The file could not be kept on this device')
  store.keepOnDeviceById('a')
  store.keepOnDeviceById('b')
  await settle()
  expect(states()).toEqual(['a done', 'b done', 'gone failed'])
  expect([first, second].map((item) => storedFiles.get(item?.filePath ?? ''))).toEqual(['a knee', 'a hip'])
  // The one transfer is that of a, begun before it was kept; b became an offline entry before its
  // turn came.
  expect(startedUploads).toHaveLength(1)
})

test('a file that has arrived is not sent again, whoever asks for it', async () => {
  storedFiles.set('/picked/a', 'a knee')
  const upload = photoOfEntry('a')
  queue(upload)
  await settle()
  // Its entry is to wait here, just as it arrives.
  store.keepOnDeviceById('a')
  // A second object for the same file, with the same owner and pair but no picked path. It has to
  // get the stored file from the transfer that is already under way.
  const sent = new AddedFile(maya, upload.added.pair).send({ apiToken: 'token' })
  startedUploads[0]?.finish()
  await settle()
  expect(await sent).toEqual(stored)
  expect(startedUploads).toHaveLength(1)
})

/** A film that the device takes long to copy. */
function startFilm() {
  const copying = Promise.withResolvers<void>()
  // Has to be in place before the film is queued, because queueUpload starts the copy at once. It
  // holds for one copy only.
  jest.spyOn(files, 'copy').mockImplementationOnce(async (_, to) => {
    await copying.promise
    storedFiles.set(to, 'a film')
  })
  const film = photoOfEntry('film')
  queue(film)
  return { endCopying: copying.resolve, film: film.added }
}

test('a film that is taken away while it is copied is never sent, and keeps no other file waiting', async () => {
  const { endCopying } = startFilm()
  await settle()
  store.cancelUploadById('film')
  queue(photo('a'))
  await settle()
  expect(sentPaths()).toEqual(['/picked/a'])
  // The copy ends after the film has left the list, and still no transfer of it may start.
  endCopying()
  startedUploads[0]?.finish()
  await settle()
  expect([sentPaths(), states()]).toEqual([['/picked/a'], ['a done']])
})

test("a film that is copied while somebody else signs in waits for its owner's next session", async () => {
  const { endCopying, film } = startFilm()
  await settle()
  uploader.account = null
  kelvoraAPI.setSessionToken('of martin')
  uploader.account = martin
  // By now the account is another one, so the film goes back to waiting instead of failing.
  endCopying()
  await settle()
  expect([sentPaths(), states()]).toEqual([[], ['film waiting']])
  uploader.account = maya
  await settle()
  expect(sentPaths()).toEqual([film.filePath])
})

test('whoever has to sign in again loses no file', async () => {
  queue(photo('a'), photo('b'))
  await settle()
  uploader.account = null
  kelvoraAPI.setSessionToken('another')
  startedUploads[0]?.finish()
  await settle()
  expect(states()).toEqual(['a waiting', 'b waiting'])

  uploader.account = maya
  await settle()
  expect(states()).toEqual(['a uploading', 'b waiting'])

  // The server now answers that the session is over. That attempt is taken back, so a can still be
  // retried, and the store moves on to b, which fails in the same way.
  answerRequests(() => ({ body: { __is_rpc_exception__: true, type: 'NotLoggedInException' } }))
  startedUploads.at(-1)?.finish()
  await settle()
  expect(states()).toEqual(['a failed', 'b failed'])
  expect(store.findUploadById('a')).toMatchObject({ canRetry: true, errorMessage: 'Sign in again to send it' })
  answerRequests(() => ({ body: finished }))
  // The reaction compares account ids, so maya has to leave before her return counts as a change.
  uploader.account = null
  uploader.account = maya
  await settle()
  expect(states()).toContain('a uploading')
  expect(store.findUploadById('a')?.errorMessage).toBe('')
})

test("nobody sends another one's files", async () => {
  queue(photo('a'), photo('b'))
  await settle()
  uploader.account = null
  kelvoraAPI.setSessionToken('of martin')
  uploader.account = martin
  queue(photo('c'))
  await settle()
  // The new session has its own connection, so c starts although a hasn't ended. When a does end,
  // it returns to waiting and leaves the run of c alone.
  expect(states()).toEqual(['a uploading', 'b waiting', 'c uploading'])
  startedUploads[0]?.finish()
  await settle()
  expect(states()).toEqual(['a waiting', 'b waiting', 'c uploading'])
  expect(sentPaths()).toEqual(['/picked/a', '/picked/c'])
})
