/*
 * Follows files, photos and signatures from the form to the saved entry, through size and number
 * limits, lost connections, failing uploads and ended sessions. The journeys share one form,
 * opened by openNote, and most of them add files with attach. What counts in the end is the
 * request log: savedEntry reads from it what the save contained and which id the entry got, and
 * upload requests are counted to show that none was sent twice or for somebody else.
 */
import assert from 'node:assert/strict'

import type { Locator, Page } from 'playwright-core'

import { loseConnection, regainConnection } from './connection.ts'
import { inFront } from './inFront.ts'
import { journey, type LoggedRequest } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'

const PHYSIO_NOTE = 112
const UPLOAD = 'fileupload'

/**
 * The size is in millions of bytes: the default 0.01 gives 10,000 bytes, all of them the letter x,
 * which the viewer can later be searched for.
 */
const fileOf = (name: string, megabytes = 0.01) => ({
  name,
  mimeType: name.endsWith('.pdf') ? 'application/pdf' : 'text/plain',
  buffer: Buffer.alloc(megabytes * 1_000_000, 'x'),
})

type Files = Parameters<Locator['setInputFiles']>[0]

const attach = async (field: Locator, files: Files, source = 'Upload From Files') => {
  const page = field.page()
  await field.getByRole('button', { name: /^Upload file/ }).click()
  // The wait has to begin before the press, or the chooser could open unnoticed.
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: source }).click(),
  ])
  await chooser.setFiles(files)
}

/**
 * The returned locators look for their fields anew at each use, so they also work in the saved
 * entry that is opened later. Nothing here waits for the form: a journey that cuts the connection
 * or the session next must do so itself.
 */
const openNote = async (page: Page) => {
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', PHYSIO_NOTE))
  return {
    photo: page.getByTestId('form.field.Photo'),
    letters: page.getByTestId('form.field.Letters'),
    save: page.getByTestId('submit-button'),
  }
}

/** What the server got, and the id that it gave to it. */
const savedEntry = (log: readonly LoggedRequest[]) => {
  const { body } = log.find(({ path }) => path.endsWith('saveIEvent')) ?? {}
  // Without a logged save this throws, so a missing request fails the journey here.
  const row: Record<string, string> = Object(body).event.value.rows[0]
  // The lookbehind keeps only the digits: /event/57 gives 57. The first such path counts, which
  // suits journeys that save a single entry.
  const [id] = log.flatMap(({ path }) => /(?<=\/event\/)\d+$/.exec(path) ?? [])
  return { row, id: Number(id) }
}

journey('what is attached is in the entry that says "Saved!"', async ({ page, control, requests }) => {
  const { photo, letters, save } = await openNote(page)
  // A press that follows the last one too quickly would be a second one of the same.
  const remove = (name: string) => letters.getByRole('button', { name: `Remove ${name}` }).click({ delay: 450 })

  // One is too large, one is taken away while it is sent, and one meets a server that is down.
  await control('fault', { operation: UPLOAD, delay: 60_000, times: 1 })
  // The order matters: the long delay is meant for wrong.pdf and the 503 for letter.pdf. The
  // oversized scan.pdf must not use up either, as it is refused without being sent.
  await control('fault', { operation: UPLOAD, status: 503, times: 1 })
  // 5.1 makes 5,100,000 bytes. That is over 5 million but under 5 × 1,048,576 = 5,242,880, so the
  // refusal also shows that the limit counts decimal megabytes.
  await attach(letters, [fileOf('scan.pdf', 5.1), fileOf('wrong.pdf'), fileOf('letter.pdf')])
  await letters.getByText('File must be 5MB or under').waitFor()
  await remove('scan.pdf')
  await letters.getByRole('progressbar', { name: 'wrong.pdf' }).waitFor()
  await remove('wrong.pdf')
  await letters.getByText("Couldn't Upload: Connection Dropped").waitFor()
  await letters.getByRole('button', { name: 'Try letter.pdf again' }).click()
  await letters.getByText('1 completed').waitFor()

  // With letter.pdf these make four files where three are allowed, so the save is refused until
  // one is removed.
  await attach(letters, [fileOf('plan.txt'), fileOf('notes.txt'), fileOf('more.txt')])
  await save.click()
  await letters.getByText('Number of files exceeded (3)').waitFor()
  await remove('more.txt')

  // The save waits for the photo, which is still on its way.
  await control('fault', { operation: UPLOAD, delay: 2000, times: 1 })
  await attach(photo, 'src/assets/icon.png', 'Upload From Photo Library')
  await save.click()
  await page.getByText('1 file uploading...').waitFor()
  await page.getByText('Saved!').waitFor()
  // Once the old form is gone, the locators can only find the fields of the entry opened below.
  await save.waitFor({ state: 'detached' })

  const { row, id } = savedEntry(await requests())
  // Ids and names alternate, divided by bars, as in 12|letter.pdf|13|plan.txt|14|notes.txt. The
  // removed files must not appear.
  assert.match(row['Letters'] ?? '', /^\d+\|letter\.pdf\|\d+\|plan\.txt\|\d+\|notes\.txt$/)
  assert.match(row['Photo'] ?? '', /^\d+\|icon\.png$/)

  await receiveLink(page, entryLink('maya.thornton', PHYSIO_NOTE, id))
  const [viewer] = await Promise.all([
    page.waitForEvent('popup'),
    letters.getByRole('button', { name: 'plan.txt', exact: true }).click(),
  ])
  await viewer.getByText('xxxx').waitFor()
  await photo.getByRole('button', { name: 'icon.png', exact: true }).waitFor()
})

journey(
  'a photo that was picked while the connection was away is in the entry',
  async ({ page, control, requests }) => {
    const { photo, save } = await openNote(page)
    // The form has to be loaded before the connection goes.
    await photo.waitFor()
    await loseConnection(page)
    await attach(photo, 'src/assets/icon.png', 'Upload From Photo Library')
    await photo.getByRole('button', { name: 'icon.png', exact: true }).waitFor()
    await regainConnection(page)

    await control('fault', { operation: UPLOAD, status: 503, times: 1 })
    await save.click()
    await page.getByRole('button', { name: 'Try again' }).click()
    await page.getByText('Saved!').waitFor()
    await save.waitFor({ state: 'detached' })
    assert.match(savedEntry(await requests()).row['Photo'] ?? '', /^\d+\|icon\.png$/)
    // The attempt that got the 503 is left out. One success means that trying again did not store
    // the photo twice.
    assert.equal((await requests()).filter(({ path, status }) => path.endsWith(UPLOAD) && status === 200).length, 1)
  },
)

journey(
  'a file that lacks a session goes by itself after the next sign-in, and never as somebody else',
  async (walk) => {
    const { page, control, requests } = walk
    const uploads = async () => (await requests()).filter(({ path }) => path.endsWith(UPLOAD)).length
    /** The site is known, and its terms are accepted. */
    const signInAgain = async (username: string) => {
      await page.getByTestId('username-field').fill(username)
      await page.getByTestId('password-field').fill('Northside7')
      await inFront(page, 'submit-button').click()
    }
    const { letters } = await openNote(page)
    await letters.waitFor()
    await control('site', { endSessions: true })
    await attach(letters, [fileOf('letter.pdf')])
    await letters.getByText('Sign in again to send it').waitFor()
    await letters.getByRole('button', { name: 'Try letter.pdf again' }).click()
    await signInAgain('maya.thornton')
    await letters.getByText('1 completed').waitFor()
    // Uploads are counted whatever their status, so one in all means that nothing was sent to the
    // upload operation before the sign-in.
    assert.equal(await uploads(), 1)

    await control('site', { endSessions: true })
    await attach(letters, [fileOf('plan.txt')])
    await letters.getByRole('button', { name: 'Try plan.txt again' }).click()
    // Another person signs in while plan.txt still waits. The count must stay at one, as the file
    // belongs to the athlete.
    await signInAgain('martin.osei')
    await page.getByRole('tab').first().waitFor()
    // As long as it would take the file to arrive.
    await page.waitForTimeout(2000)
    assert.equal(await uploads(), 1)
  },
)

journey('a signature is drawn with a finger, and stays as it was saved', async ({ page, requests }) => {
  const { save } = await openNote(page)
  const signature = page.getByTestId('form.field.Signature')
  await save.scrollIntoViewIfNeeded()
  await signature.getByRole('button', { name: 'Signature: Not Signed' }).click()

  const pad = page.getByTestId('signature-pad')
  // It has to stand still before it can be drawn on.
  await pad.click({ trial: true })
  const area = await pad.boundingBox()
  // Playwright's own touchscreen only taps, so a drawn line needs touch events sent through the
  // DevTools protocol, which ties this journey to Chromium.
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  // Turns a share of the pad's width into a point on a wave. The height swings a third around the
  // middle, so the line stays between one and five sixths of the pad. On a pad of 300 by 150, a
  // share of 0.1 lies 30 from the left and about 120 from the top.
  const at = (share: number) => ({
    x: (area?.x ?? 0) + (area?.width ?? 0) * share,
    y: (area?.y ?? 0) + (area?.height ?? 0) * (0.5 + Math.sin(share * 20) / 3),
  })
  await touch('touchStart', at(0.1))
  // About forty small moves make a continuous line.
  for (let share = 0.1; share < 0.9; share += 0.02) await touch('touchMove', at(share))
  // The end of a touch is sent with an empty list of points, as no finger is left on the pad.
  await touch('touchEnd')
  // What a link opens covers it for a while.
  await receiveLink(page, formLink('maya.thornton', 102))
  await page.getByRole('heading', { name: 'Training Session' }).waitFor()
  await page.getByRole('button', { name: 'Back' }).last().click()
  // The drawing must have outlasted the form that covered it, or there would be nothing to sign
  // with.
  await page.getByRole('button', { name: 'Done' }).click()
  await signature.getByRole('button', { name: 'Signature: Signed' }).waitFor()
  await save.click()
  await page.getByText('Saved!').waitFor()
  await save.waitFor({ state: 'detached' })

  const { row, id } = savedEntry(await requests())
  // 4,000 base64 characters hold 3,000 bytes, so a much smaller image does not pass.
  assert.match(row['Signature'] ?? '', /^data:image\/png;base64,[\w+/]{4000,}=*$/)
  await receiveLink(page, entryLink('maya.thornton', PHYSIO_NOTE, id))
  assert.ok(await signature.getByRole('button').isDisabled())
})
