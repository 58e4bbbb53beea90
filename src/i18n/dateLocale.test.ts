/*
 * Checks which customs a language tag leads to, in the short date and in the clock time of 12
 * hours. `setDateLocale` changes a default that date-fns keeps for all later calls, so each case
 * sets its own before it formats.
 */
import { format } from 'date-fns'

import { setDateLocale } from './dateLocale'
import { formatTime } from './formatDate'

// 'sv-SE' has no locale of its own and becomes English with a region, which gives en-GB and the
// day first. 'ru-US' becomes 'en-US', which is listed, and has the month first. The region of
// 'en-' is empty and counts as none.
test.each([
  ['en', '03/05/2026'],
  ['en-AU', '05/03/2026'],
  ['en-DE', '05/03/2026'],
  ['en-', '03/05/2026'],
  ['en-CA', '2026-03-05'],
  ['de-CH', '05.03.2026'],
  ['zh_CN', '2026-03-05'],
  ['zh-Hant-TW', '2026-03-05'],
  ['sv-SE', '05/03/2026'],
  ['ru-US', '03/05/2026'],
  ['en-US-u-fw-mon-mu-celsius', '03/05/2026'],
])('%s writes 5 March as %s', (tag, text) => {
  setDateLocale(tag)
  // Months count from 0, so 2 is March.
  expect(format(new Date(2026, 2, 5), 'P')).toBe(text)
})

test.each([
  ['en', '3:05 PM'],
  ['ja', '午後3:05'],
  ['ko', '오후 3:05'],
  ['zh_CN', '下午3:05'],
])('%s writes a clock time of 12 hours as %s', (tag, text) => {
  setDateLocale(tag)
  // `false` asks for 12 hours, whatever the device is set to.
  expect(formatTime(new Date(2026, 2, 5, 15, 5), false)).toBe(text)
})
