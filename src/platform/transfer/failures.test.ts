/*
 * Checks that the status is read out of a failure's text, and that an address in it is masked
 * together with its query.
 */
import { asHttpFailure } from './failures'

test.each([
  ['Unable to download a file: response has status: 403', { reply: { status: 403 } }],
  ['Cannot load https://demo.example.com/file?id=7&token=secret now', { rawText: 'Cannot load (address) now' }],
])('"%s" tells the status and no address', (text, told) => {
  expect(asHttpFailure(new Error(text))).toMatchObject(told)
})
