/*
 * Feeds failures of many shapes to the lookup of error texts and compares what the user would
 * read. The rows cover known subtypes, the fallback to `other`, and values that carry no type at
 * all.
 */
import { getTranslatedErrorMessage } from './errorTexts'

const of = (type: string, subType?: string, message?: string) => ({ type, subType, message })
const containing = (text: string): unknown => expect.stringContaining(text)
const UNKNOWN = containing('An unknown error has occurred')

// The first run of digits in a message gives the days, so "after 14 days, not 30" reads as 14, and
// no message as 30. "constructor" and "toString" are names that plain objects inherit: a lookup
// without `Object.hasOwn` would find functions there instead of falling back.
test.each([
  [of('KelvoraException', 'NoSuchApplicationException', 'nowhere'), 'Oops! This URL could not be found. (nowhere)'],
  [of('KelvoraException', 'NoSuchApplicationException'), 'Oops! This URL could not be found. ()'],
  [of('KelvoraException', 'DeviceTokenExpiredException', 'after 14 days, not 30'), containing('expire after 14 days')],
  [of('KelvoraException', 'DeviceTokenExpiredException'), containing('expire after 30 days')],
  [of('KelvoraException', 'LoginException', 'Come back on Monday.'), 'Come back on Monday.'],
  [of('KelvoraException', 'LoginException', ''), 'The username or password you have entered is invalid.'],
  [of('KelvoraException', 'UnauthorizedAccessException'), containing('You do not have permission to do this')],
  [of('NoResponse', 'RequestTimeoutException'), 'Oops! The request timed out.'],
  [of('NoResponse'), 'The server did not respond.'],
  [of('NotOkayResponse', 'constructor'), 'The server did not respond as expected.'],
  [of('AppException', 'NoPermissionsException'), containing('sufficient permissions')],
  [of('toString'), UNKNOWN],
  [{}, UNKNOWN],
  [undefined, UNKNOWN],
  [new Error('inside'), UNKNOWN],
])('%j reads as %s', (failure, text) => {
  expect(getTranslatedErrorMessage(failure)).toEqual(text)
})
