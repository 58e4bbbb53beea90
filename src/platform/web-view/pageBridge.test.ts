/*
 * Checks which posted messages count as a frame's report: the source must be that frame, the kind
 * a known one and the text a string.
 */
import { readFrameReport } from './pageBridge'

const frame = new MessageChannel().port1
const report = { frame: 'message', text: 'hello' }

it.each([
  ['its own frame', frame, report, { kind: 'message', text: 'hello' }],
  ['another window', new MessageChannel().port1, report, null],
  ['a frame that is gone', null, report, null],
  ['a script of the page that posts something else', frame, { type: 'webpackOk' }, null],
  ['a kind that nobody knows', frame, { frame: 'toString', text: '' }, null],
  ['a message without text', frame, { frame: 'message', text: {} }, null],
])('hears %s', (_, source, data, heard) => {
  // A null source comes with a null frame: their equality must not pass for a match.
  expect(readFrameReport({ source, data }, source === null ? null : frame)).toEqual(heard)
})
