/*
 * Checks how each phone system's account of a failure becomes a reason: Android's from the text
 * alone, the iPhone's from the code in a failed download.
 */
import { downloadAsync } from 'expo-file-system/legacy'

import { loseConnection, regainConnection } from '@/platform/network/double'

import { whyNoAnswer as whyOnPhone } from './whyNoAnswer.ios'

jest.mock('expo-file-system/legacy', () => ({ downloadAsync: jest.fn(), FileSystemSessionType: {} }))

/**
 * The full file name picks Android's version, whatever platform Jest resolves for.
 */
const { whyNoAnswer: whyOnAndroid } = jest.requireActual<{ whyNoAnswer: typeof whyOnPhone }>('./whyNoAnswer.ts')

const ADDRESS = 'https://demo.example.co/northside/login?token=secret'
const NO_HOST = 'Unable to resolve host "demo.example.co": No address associated with hostname'

test.each([
  [NO_HOST, 'unknownHost'],
  ['timeout', 'tooLate'],
  ['Software caused connection abort', undefined],
])('Android says: %s', async (text, reason) => {
  expect(await whyOnAndroid(text, ADDRESS)).toBe(reason)
})

// The same text gives `unknownHost` above, so only the connection makes the difference. It is
// restored for the tests that follow.
test('without a connection, no address is to blame', async () => {
  loseConnection()
  expect(await whyOnAndroid(NO_HOST, ADDRESS)).toBeUndefined()
  regainConnection()
})

// The code decides, not the German words; -1009 isn't in the table and gives no reason.
test.each([
  ['Code=-1003 "Es wurde kein Server mit diesem Namen gefunden."', 'unknownHost'],
  ['Code=-1009 "Offenbar besteht keine Internetverbindung."', undefined],
])('an iPhone says: %s', async (text, reason) => {
  jest
    .mocked(downloadAsync)
    .mockRejectedValue(new Error(`Unable to download file: Error Domain=NSURLErrorDomain ${text}`))
  expect(await whyOnPhone('', ADDRESS)).toBe(reason)
  // Path and token are cut off before the server is asked.
  expect(downloadAsync).toHaveBeenLastCalledWith('https://demo.example.co', expect.anything(), expect.anything())
})
