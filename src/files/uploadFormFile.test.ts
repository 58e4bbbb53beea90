/*
 * Runs `uploadFormFile` against doubles of the server and the transfer: first several uploads
 * together on a demonstration site, then single ones that go wrong in a chosen way. For those,
 * `send` fakes the clock, fixes the server's status reply and ends the transfer as the test wants.
 * Answers and started uploads are shared between tests, so `afterEach` resets them.
 */
import { kelvoraAPI, type UploadStatusReply } from '@/api'
import { HttpFailure } from '@/platform/http'
import { answerRequests } from '@/platform/http/double'
import { deliverUploads, type RunningUpload, startedUploads, storedFiles } from '@/platform/transfer/double'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../tests/demonstrationSite'
import { uploadFormFile } from './uploadFormFile'

const fileNamed = (fileName: string) => ({ fileName, filePath: `/picked/${fileName}`, fileType: 'text/plain' })

afterEach(() => {
  jest.useRealTimers()
  answerRequests()
  deliverUploads()
  startedUploads.length = 0
})

test('files that are sent at the same time come back as themselves, whoever sends them', async () => {
  const site = await startDemonstrationSite()
  const { user } = await signInToDemonstrationSite('martin.osei')
  const apiToken = user?.skypeName ?? ''
  storedFiles.set('/picked/scan.txt', 'a scan').set('/picked/letter.txt', 'a letter')

  const progress: number[] = []
  // Started together, they still run one after another. The middle one has no stored file and
  // fails, and the last must get its turn all the same.
  const stored = await Promise.all([
    uploadFormFile(fileNamed('scan.txt'), { apiToken, statusCallback: (percent) => progress.push(percent) }),
    uploadFormFile(fileNamed('gone.txt'), { apiToken }).catch(() => 'failed'),
    uploadFormFile(fileNamed('letter.txt'), { apiToken }),
  ])
  const address = expect.stringMatching(/^https:/)
  expect(stored).toEqual([
    { id: expect.any(Number), name: 'scan.txt', url: address },
    'failed',
    { id: expect.any(Number), name: 'letter.txt', url: address },
  ])
  // This 100 is the one reported when the server's status says finished, not progress of the
  // transfer.
  expect(progress).toEqual([100])
  await site.close()
})

const finished: UploadStatusReply = {
  uploadStatus: { finished: true },
  data: [{ value: { id: 7, name: 'scan.txt', url: 'http://demo.example.com/file?id=7' } }],
}

/** Sends a file to a server that says all the time the same of it, and ends the transfer. */
async function send(status: UploadStatusReply, end: (upload: RunningUpload) => void, token = 'token') {
  jest.useFakeTimers()
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('test')
  answerRequests(({ path }) => ({ body: path.endsWith('getUploadStatus') ? status : undefined }))
  const result = uploadFormFile(fileNamed('scan.txt'), { apiToken: token }).catch((error: unknown) => error)
  // Lets the promises before the transfer settle, the clearing of the old status among them, so
  // that `startedUploads` is filled.
  await jest.advanceTimersByTimeAsync(0)
  startedUploads.forEach(end)
  // Outlasts the longest wait: a silent line is given up after 12 checks of 10 seconds, so 120
  // seconds, and the status is asked for 60.
  await jest.advanceTimersByTimeAsync(130_000)
  return result
}

const refusedWith = (status: number) => new HttpFailure('', { status, headers: {}, body: undefined })

test.each<[string, UploadStatusReply, Parameters<typeof send>[1], object]>([
  [
    'that fails',
    { uploadStatus: { error: true, message: 'Disk full' } },
    (upload) => upload.finish(),
    { message: `Couldn't upload - "Disk full"` },
  ],
  [
    'that never finishes',
    {},
    (upload) => upload.finish(),
    { message: "Couldn't upload - timed out", type: 'NoResponse' },
  ],
  ['that names no file', { ...finished, data: [] }, (upload) => upload.finish(), { type: 'UnknownError' }],
  [
    'that refuses it',
    finished,
    (upload) => upload.fail(refusedWith(403)),
    { status: 403, message: expect.stringContaining('token') },
  ],
  ['that falls silent', finished, () => {}, { type: 'NoResponse' }],
])('a server %s does not have the file', async (_, status, end, failure) => {
  expect(await send(status, end)).toMatchObject({ success: false, ...failure })
})

test('nothing is sent without a token, nor with one of a session that has ended', async () => {
  expect(await send(finished, () => {}, '')).toMatchObject({ message: "Can't get api token" })
  // The connection changes while the old status is being cleared, after the first session checks
  // have passed. The check right before sending has to notice it.
  answerRequests(() => {
    kelvoraAPI.setServer('elsewhere.example.com')
    return {}
  })
  const result = uploadFormFile(fileNamed('scan.txt'), { apiToken: 'token' })
  await expect(result).rejects.toMatchObject({ message: 'The upload was cancelled' })
  // Covers both attempts, as the list is emptied only after a test.
  expect(startedUploads).toEqual([])
})
