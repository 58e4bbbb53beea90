/*
 * Checks how a failed request becomes the record that callers branch on, and what may then be told
 * of it. Small builders pair the expected message with the failure to throw: an error status,
 * silence, or an exception inside an answer. The first table compares the type, subType and
 * message that classifyRequestError gives, the second puts its record to the predicates, and the
 * last test reads what logFailure hands to console.warn.
 */
import { HttpFailure, type NoAnswerReason } from '@/platform/http'

import {
  classifyRequestError,
  isCredentialRefusal,
  isRefusal,
  isServerAnswer,
  isSessionEnd,
  isSilence,
  logFailure,
} from './failures'

type Failure = readonly [message: string | undefined, failure: unknown]

/**
 * The failure's own text stays 'as received' whatever message is given; another one is expected
 * only where the body's first error supplies it. The header is there to be noticed if it survives
 * classification.
 */
const refused = (body: unknown, message = 'as received'): Failure => [
  message,
  new HttpFailure('as received', { status: 500, headers: { 'session-header': 'secret' }, body }),
]
const unanswered = (reason?: NoAnswerReason): Failure => ['no answer', new HttpFailure('no answer', undefined, reason)]
const exception = (type: string, detailMessage: string): Failure => [
  detailMessage,
  { __is_rpc_exception__: true, type, value: { detailMessage } },
]
const login = (detail: string) => exception('LoginException', detail)

// Letter case and order decide several rows. 'UnauthorizedAccess' misses the case-sensitive key
// unauthorizedAccess and ends as an outage, while the outage text matches in any case. A detail
// with both 'Device token has expired' and 'Your account is not active' gives
// InactiveAccountException, as that phrase is listed first. An exception in the body of an error
// status isn't unpacked.
test.each([
  // The newer interface says no.
  [
    ...refused({ errors: [{ errorCode: 'unauthorizedAccess', message: 'Not yours' }] }, 'Not yours'),
    'KelvoraException',
    'UnauthorizedAccessException',
  ],
  [
    ...refused({ errors: [{ errorCode: 'UnauthorizedAccess', message: 'Not yours' }] }),
    'NotOkayResponse',
    'TemporaryOutageException',
  ],
  [
    ...refused({ errors: [{ errorCode: 'notLoggedIn', message: 'You are not logged in' }] }, 'You are not logged in'),
    'KelvoraException',
    'NotLoggedInException',
  ],
  [...refused({ errors: [] }), 'NotOkayResponse', 'TemporaryOutageException'],

  // Another error status.
  [...refused('<h1>temporary outage</h1>'), 'NotOkayResponse', 'TemporaryOutageException'],
  [...refused({ text: 'Temporary Outage' }), 'NotOkayResponse', undefined],
  [...refused(login('Username or password incorrect')[1]), 'NotOkayResponse', undefined],

  // No answer.
  [...unanswered('unknownHost'), 'NoResponse', 'KelvoraSiteURLNotFoundException'],
  [...unanswered('insecure'), 'NoResponse', 'AppTransportSecurityPolicyException'],
  [...unanswered('tooLate'), 'NoResponse', 'RequestTimeoutException'],
  [...unanswered(), 'NoResponse', undefined],

  // The operation failed.
  [...login('Username or password incorrect'), 'KelvoraException', 'IncorrectUsernamePasswordException'],
  [...login('There were too many failed login attempts'), 'KelvoraException', 'TooManyFailedLoginAttemptsException'],
  [...login('You are not allowed to login via a password'), 'KelvoraException', 'PasswordLoginProhibitedException'],
  [...login('Device id or token incorrect'), 'KelvoraException', 'IncorrectDeviceIdOrTokenException'],
  [...login('Device token has expired. Your account is not active'), 'KelvoraException', 'InactiveAccountException'],
  [...login('Device token has expired'), 'KelvoraException', 'DeviceTokenExpiredException'],
  [...login('Magic Link token is invalid'), 'KelvoraException', 'MagicLinkTokenInvalidException'],
  [...login('Magic Link token has expired'), 'KelvoraException', 'MagicLinkTokenExpiredException'],
  [...login('Try again tomorrow'), 'KelvoraException', 'LoginException'],
  [
    ...exception('Exception', 'Unregistered server error type: 7'),
    'KelvoraException',
    'UnregisteredServerErrorException',
  ],
  [...exception('NotLoggedInException', 'unregistered server error type'), 'KelvoraException', 'NotLoggedInException'],
  [undefined, { __is_rpc_exception__: true }, 'KelvoraException', undefined],

  // Anything else.
  [undefined, { __is_rpc_exception__: false }, 'UnknownError', undefined],
  ['x is undefined', new TypeError('x is undefined'), 'UnknownError', undefined],
  [undefined, 'a text', 'UnknownError', undefined],
  [undefined, undefined, 'UnknownError', undefined],
])('%s: %j', (message, failure, type, subType) => {
  const error = classifyRequestError(failure)

  expect(error).toMatchObject({ success: false, type })
  expect([error.subType, error.message]).toEqual([subType, message])
  // A refusal read from a 500 reply loses its status once it is a KelvoraException.
  expect(error.status).toBe(type === 'NotOkayResponse' ? 500 : undefined)
  // The record keeps the failure itself under error, so this holds only while the headers are
  // emptied beforehand.
  expect(JSON.stringify(error)).not.toContain('secret')
})

// LockedException has no entry in KINDS and falls back to a refusal. 'Down' is a disturbance, to
// which none of these predicates says yes.
test.each([
  [exception('NotLoggedInException', ''), [isSessionEnd, isServerAnswer]],
  [exception('NoApplicationInSessionException', ''), [isSessionEnd, isServerAnswer]],
  [login('Username or password incorrect'), [isRefusal, isCredentialRefusal, isServerAnswer]],
  [login('There were too many failed login attempts'), [isServerAnswer]],
  [exception('NoSuchApplicationException', ''), [isServerAnswer]],
  [exception('LockedException', ''), [isRefusal, isServerAnswer]],
  [unanswered('tooLate'), [isSilence]],
  [refused('Down'), []],
])('what can be done after %j', ([, failure], answers) => {
  const error = classifyRequestError(failure)
  // The filter keeps this order, so a row has to list its predicates in the same one.
  const questions = [isSessionEnd, isRefusal, isCredentialRefusal, isSilence, isServerAnswer]
  expect(questions.filter((asks) => asks(error))).toEqual(answers)
})

test('the log tells what kind of failure it was, and nothing of an answer', () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation()
  logFailure('[FORMS]', classifyRequestError(refused({ athlete: 'Ada' })[1]))
  logFailure('[FORMS]', classifyRequestError(exception('LoginException', 'Ada is not active')[1]))
  logFailure('[FORMS]', new SyntaxError('"Ada" is not valid JSON'))
  logFailure('[FORMS]', new Error('No site'))

  // Members that are undefined don't count for toEqual, so a missing subType or status needs no
  // mention. Only the last type is outside QUOTING and keeps its message.
  expect(warn.mock.calls.map(([, told]) => told)).toEqual([
    { type: 'NotOkayResponse', status: 500 },
    { type: 'KelvoraException', subType: 'LoginException' },
    { type: 'SyntaxError' },
    { type: 'Error', message: 'No site' },
  ])
})
