/*
 * Takes files from being picked to being sent, kept on the device or given up, with doubles for
 * the server, the transfers and the file system. A picked file gets a local value in its field at
 * once, and that value gives way to the server's once the upload has finished. Each test opens a
 * real form, attaches files and moves the fake clock, then finishes or fails the uploads by hand.
 * What the doubles have stored, started and released shows what became of each file.
 */
import { kelvoraAPI } from '@/api'
import { CopySweep, getFileInfo, UploadStore } from '@/files'
import { column, entryOf, openViewModel } from '@/forms/engine/viewModel/formForTests'
import { EntryQueue } from '@/offline'
import { HttpFailure } from '@/platform/http'
import { answerRequests } from '@/platform/http/double'
import { releasedFiles } from '@/platform/pickers/double'
import { files as fileSystem, openedFiles, servedFiles, startedUploads, storedFiles } from '@/platform/transfer/double'
import { accountStorage, CurrentStorage } from '@/storage'

import { asText } from '../../values'
import { fillForm } from '../ReadyForm'
import { createRunner, emptySources } from '../runnerForTests'

/**
 * Numbers the files that the server double hands out. Each finished upload takes the next one, so
 * "2|2.pdf" is the second to arrive in a test.
 */
let fileId = 0
const account = accountStorage(1)

// The doubles and the account's storage outlive a test, so what the one before has left there must
// go first.
beforeEach(() => {
  jest.useFakeTimers()
  jest.spyOn(console, 'warn').mockImplementation()
  kelvoraAPI.reset()
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('test')
  startedUploads.length = 0
  releasedFiles.length = 0
  storedFiles.clear()
  account.removeAll()
  // Knows two questions by the end of their path: where a file is, and how an upload stands. An
  // upload is reported as finished whenever it is asked about; all else gets an empty answer.
  answerRequests(({ path }) => {
    const address = 'https://demo.example.com/file'
    if (path.endsWith('getFileForID')) return { body: { value: { url: address } } }
    if (!path.endsWith('getUploadStatus')) return {}
    fileId += 1
    return { body: { uploadStatus: { finished: true }, data: [{ value: { id: fileId, name: `${fileId}.pdf` } }] } }
  })
})

afterEach(() => jest.useRealTimers())

/**
 * Moves the fake clock on by a second and lets promises run on the way. Nothing that waits for a
 * timer goes on without it.
 */
const settle = () => jest.advanceTimersByTimeAsync(1000)

/**
 * Opens a form with one single file field, one for several files and one column of them. The
 * offline object is handed on as it is, so a test can change the connection later.
 */
async function open(
  values: Record<string, string | string[]>,
  isOfflineEntry = false,
  offline = { isOfflineMode: false },
) {
  fileId = 0
  // The queue as the sweep of copies sees it. Its entries decide which copies on the device are
  // still needed.
  const waiting: { data: string }[] = []
  const signedIn = { account, getApiToken: () => 'token' }
  const viewModel = openViewModel(
    [
      { name: 'Letter', formItemType: 'Document' },
      { name: 'Reports', formItemType: 'Documents' },
      column('Scans', { formItemType: 'Documents' }),
    ],
    { params: { isOfflineEntry } },
  )
  const { form, files, others } = await fillForm(viewModel, createRunner(() => ({})).runner, {
    ...emptySources,
    offline,
    queue: Object.assign(new EntryQueue(new CurrentStorage()), {
      copies: new CopySweep({ account, queue: waiting }),
    }),
    user: { ...emptySources.user, ...signedIn },
    uploads: new UploadStore(signedIn),
  })
  viewModel.setMostRecentlySelectedDatabaseEntryId(12)
  form.setValues(values)
  // Makes these values the form's starting point, so that only what a test does afterwards counts
  // as a change.
  form.startFrom({ ...form.values })
  // Puts a file on the device with its own name as its content, which lets a test recognise a copy
  // anywhere. The field then takes the first value that it is given.
  const attach = (path: string, name: string) => {
    storedFiles.set(`/picked/${name}`, name)
    files.attach([{ name, path: `/picked/${name}`, type: 'application/pdf' }], ([pair = '']) =>
      form.handleChange(path, pair),
    )
  }
  return { form, files, others, attach, waiting }
}

test('a file arrives in the row that it was picked for, wherever that row is by then', async () => {
  const { form, attach } = await open({ Scans: ['', ''] })
  attach('Scans[1]', 'knee.pdf')
  attach('Scans[0]', 'hip.pdf')
  expect(form.dirty).toBe(true)
  await settle()
  const [hip, knee] = [asText(form.valueAt('Scans[0]')), asText(form.valueAt('Scans[1]'))]
  // The first row is gone, and the second has been copied.
  form.setFieldValue('Scans', [knee, knee])
  expect(getFileInfo(hip).fileFullName).toBe('hip.pdf')
  startedUploads[0]?.finish()
  await settle()
  expect(form.values['Scans']).toEqual(['1|1.pdf', '1|1.pdf'])
  await settle()
  expect(startedUploads).toHaveLength(1)
})

test('a file that did not arrive stays with the form until the user lets it go', async () => {
  const { form, files, attach } = await open({ Letter: '' })
  attach('Letter', 'letter.pdf')
  // The first one fails before the entry is saved, and each save tries it once.
  for (const upload of [0, 1, 2]) {
    // The first round only watches the upload that began with the attaching. The next two save,
    // which tries the failed file once each, so three uploads are started in all.
    const settled = upload > 0 && files.complete(false)
    await settle()
    startedUploads[upload]?.fail(new HttpFailure('Network request failed'))
    await settle()
    await settled
    expect(files.failed).toHaveLength(1)
  }
  expect(startedUploads).toHaveLength(3)
  expect(getFileInfo(asText(form.values['Letter'])).fileFullName).toBe('letter.pdf')
  // Until here the field kept its local value, so the file could be tried again. Letting go
  // empties the field as well as the list.
  files.dropFailed()
  expect([form.values['Letter'], files.failed]).toEqual(['', []])
})

test('when the connection goes, what has not arrived waits on the device with the entry', async () => {
  const { form, files, attach } = await open({ Letter: '', Scans: [''] })
  attach('Letter', 'letter.pdf')
  attach('Scans[0]', 'scan.pdf')
  await settle()
  // No upload has finished, and this resolves all the same: the fields then lead to copies on the
  // device.
  await files.complete(true)
  const places = [form.values['Letter'], form.valueAt('Scans[0]')].map((value) => getFileInfo(asText(value)).filePath)
  expect(places.map((path) => storedFiles.get(path))).toEqual(['letter.pdf', 'scan.pdf'])
})

test('a file that was picked without a connection is sent when the entry is saved with one', async () => {
  const connection = { isOfflineMode: true }
  const { form, files, attach } = await open({ Letter: '', Scans: ['', ''] }, false, connection)
  attach('Letter', 'letter.pdf')
  attach('Scans[1]', 'scan.pdf')
  await settle()
  // The connection is back, but only the save sends what was picked without it.
  connection.isOfflineMode = false
  const settled = files.complete(false)
  // The uploads are finished in turn, with time in between for the next one to start. The letter
  // gets 1 and the scan 2.
  for (const upload of [0, 1]) {
    await settle()
    startedUploads[upload]?.finish()
  }
  await settle()
  await settled
  expect(form.values).toMatchObject({ Letter: '1|1.pdf', Scans: ['', '2|2.pdf'] })
  expect(startedUploads.map(({ request }) => request.parts[0]?.[1])).toMatchObject([
    { name: 'letter.pdf', type: 'application/pdf' },
    { name: 'scan.pdf', type: 'application/pdf' },
  ])
  // Both files have arrived, so the copies go with the form. The picked originals were never the
  // form's to delete.
  await files.close()
  expect([...storedFiles.keys()]).toEqual(['/picked/letter.pdf', '/picked/scan.pdf'])
})

test('without a connection files wait on the device; those that were not saved go with the form', async () => {
  const { form, files, attach, waiting } = await open({ Letter: '', Scans: [''] }, true)
  attach('Letter', 'letter.pdf')
  await settle()
  // The letter now belongs to an entry in the queue, so its copy outlives the form. The scan is
  // attached after that, and its copy goes when the form closes.
  waiting.push({ data: JSON.stringify(files.handOver({ ...form.values })) })
  attach('Scans[0]', 'scan.pdf')
  await settle()
  const { filePath } = getFileInfo(asText(form.values['Letter']))
  expect(storedFiles.get(filePath)).toBe('letter.pdf')
  expect(startedUploads).toEqual([])

  await files.close()
  expect([...storedFiles.keys()]).toEqual(['/picked/letter.pdf', filePath, '/picked/scan.pdf'])
  expect(releasedFiles).toEqual(['/picked/letter.pdf', '/picked/scan.pdf'])
})

test('a photo that has arrived shows after the app was ended, until its entry is saved or given up', async () => {
  const { form, attach } = await open({ Letter: '' })
  attach('Letter', 'knee.jpg')
  await settle()
  startedUploads[0]?.finish()
  await settle()
  const { Letter = null } = form.values
  // An unfinished entry that still holds the letter. This is what keeps its copy when the sweep
  // runs.
  account.set('unfinished/1', Object({ params: { formName: 'Injury' }, before: {}, held: { Letter } }))

  // Stands for a new start of the app: a fresh sweep that knows only what the account's storage
  // says. What its start returns is called at once.
  const start = () => new CopySweep({ account, queue: [] }).start()()
  start()
  const next = await open({ Letter: asText(Letter) })
  next.files.goOn()
  expect(storedFiles.get(await next.files.fetchThumbnail(asText(Letter)))).toBe('knee.jpg')
  await next.files.close()
  // The picked photo and its copy. Closing the form leaves the copy, as the unfinished entry still
  // names it; only without that entry does the next sweep remove it.
  expect(storedFiles.size).toBe(2)
  account.remove('unfinished/1')
  start()
  await settle()
  expect([...storedFiles.keys()]).toEqual(['/picked/knee.jpg'])
})

test('a film that is still being copied as its form is left stays nowhere', async () => {
  const { files, attach } = await open({ Letter: '' }, true)
  const copying = Promise.withResolvers<void>()
  // Holds back one copy and writes it only when told to, so the form can close in the middle of
  // it.
  jest.spyOn(fileSystem, 'copy').mockImplementationOnce(async (_, to) => {
    await copying.promise
    storedFiles.set(to, 'a film')
  })
  attach('Letter', 'film.mp4')
  await settle()
  await files.close()
  // The copy is written after the form has gone, so it has to be removed then. Neither a file nor
  // a key in the account may remain.
  copying.resolve()
  await settle()
  expect([[...storedFiles.keys()], account.keys()]).toEqual([['/picked/film.mp4'], []])
})

test('a file that had been taken out of a waiting entry stays out, though that was sent with it meanwhile', async () => {
  const sent = '5|/downloads/kept-files/1/offline-entries/scan.pdf'
  // Remembers that this local value became file 7 on the server. With it, "7|scan.pdf" can be
  // known as the file that the form started with.
  account.set(`file/${sent}`, { id: 7, name: 'scan.pdf', url: 'https://demo.example.com/file' })
  const { form, others } = await open({ Reports: sent })
  form.handleChange('Reports', '8|letter.pdf')
  // The server's entry holds file 7, which is no change by somebody else. So the user's
  // replacement stays.
  others.take(entryOf({ Reports: '7|scan.pdf' }, { id: 42 }), {})
  expect(form.values['Reports']).toBe('8|letter.pdf')
})

test('files that the version before has left go on, and one that is nowhere is missing', async () => {
  const { form, files } = await open({ Letter: 'upload-1|letter.pdf', Scans: ['upload-2|scan.pdf'] })
  storedFiles.set('/picked/letter', 'a letter')
  // Only the letter is handed over with a place on the device. For the scan there is a value but
  // no file, so it ends among the failed ones and can't be tried again.
  files.goOn({ 'upload-1|letter.pdf': { name: 'letter.pdf', path: '/picked/letter', type: 'application/pdf' } })
  const complete = files.complete(false)
  await settle()
  startedUploads[0]?.finish()
  await settle()
  await complete
  expect(form.values['Letter']).toBe('1|1.pdf')
  expect(files.failed).toMatchObject([{ errorMessage: 'scan.pdf is no longer on this device.', canRetry: false }])
})

test('a stored file is fetched once, after a failure again, and is gone with the form', async () => {
  const { files } = await open({ Letter: '7|letter.pdf' })
  // Nothing is served at the address yet. The failure must not be remembered, or the next attempt
  // would fail as well.
  await expect(files.stored.open('7|letter.pdf')).rejects.toMatchObject({ type: 'NotOkayResponse', status: 404 })
  servedFiles.set('https://demo.example.com/file?token=token', 'the letter')
  await files.stored.open('7|letter.pdf')
  await files.stored.open('7|letter.pdf')
  // The file was opened twice, yet one copy is stored: the second time needed no new download.
  expect(openedFiles).toHaveLength(2)
  expect([...storedFiles.values()]).toEqual(['the letter'])

  // What is on its way when the form is left is neither shown nor kept.
  const late = files.stored.open('8|letter.pdf').catch(() => {})
  // Closes while the second file is still being fetched. Waiting for that afterwards makes sure
  // that a late arrival would be seen: nothing is stored, and the count of opened files is still
  // 2.
  await files.close()
  await late
  expect([storedFiles.size, openedFiles.length]).toEqual([0, 2])
})
