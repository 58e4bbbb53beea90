/*
 * Checks where `openURL` sends a link: to the system, to a download with the session, or to a
 * dialog when nothing opens it. Doubles of the platform record what was opened, and each test
 * starts connected to the site "club" with those records empty.
 */
import { kelvoraAPI } from '@/api'
import { openDialogs } from '@/platform/dialogs/double'
import { openedLinks, unknownLinks } from '@/platform/links/double'
import { openedFiles, servedFiles, storedFiles, transfer } from '@/platform/transfer/double'

import { openURL } from './openURL'

beforeEach(() => {
  kelvoraAPI.setServer('health.example.com')
  kelvoraAPI.setSite('club')
  kelvoraAPI.setSessionToken('secret')
  openedLinks.length = 0
  openedFiles.length = 0
})

test.each([
  ['https://www.example.org/a/', 'https://www.example.org/a/'],
  [' HTTP://www.example.org/http://b ', 'https://www.example.org/http://b'],
  ['www.example.org:8080/a', 'https://www.example.org:8080/a'],
  ['mailto:doctor@example.org', 'mailto:doctor@example.org'],
  ['tel:+43123456', 'tel:+43123456'],
  ['https://elsewhere.example/?x=https://health.example.com/club/getresource', expect.stringContaining('elsewhere')],
  ['https://health.example.com/other/getresource?id=1', 'https://health.example.com/other/getresource?id=1'],
])('the system opens "%s", without the session', async (link, opened) => {
  const download = jest.spyOn(transfer, 'downloadNamed')
  await openURL(link)
  expect(openedLinks).toEqual([opened])
  expect(download).not.toHaveBeenCalled()
})

test("a file of the site is fetched with the session and shown, and one that can't be fetched is not", async () => {
  // The odd capitals show that the site is recognised in any case, while the address is fetched as
  // written.
  const address = 'https://HEALTH.example.com/club/GetResource?id=Policy'
  const download = jest.spyOn(transfer, 'downloadNamed')
  jest.spyOn(console, 'warn').mockImplementation()
  // Nothing is served under this address yet, so this first attempt fails.
  await openURL(address)
  expect(openedFiles).toEqual([])

  servedFiles.set(address, 'the policy')
  await openURL(` ${address}`)
  expect(openedFiles).toEqual(['/cache/previews/GetResource'])
  expect(download).toHaveBeenLastCalledWith(
    expect.objectContaining({ headers: expect.objectContaining({ 'session-header': 'secret' }) }),
  )
  expect(openedLinks).toEqual([])
})

test('a file that arrives after its reader has signed out is neither shown nor kept', async () => {
  const address = 'https://health.example.com/club/getresource?id=Diagnosis'
  servedFiles.set(address, 'the diagnosis')
  // Not awaited yet, so that the session ends while the file is still on its way.
  const opened = openURL(address)
  kelvoraAPI.setSessionToken('')
  await opened
  expect([openedFiles, [...storedFiles.keys()]]).toEqual([[], []])
})

test('a link that nothing opens is named', async () => {
  // Listed with its scheme, as the system gets the completed address; the dialog names the link as
  // written.
  unknownLinks.push('https://nowhere.example')
  await openURL('nowhere.example')
  expect(openDialogs.at(-1)).toMatchObject({
    title: 'Something went wrong',
    message: 'unable to open URL: nowhere.example',
  })
})
