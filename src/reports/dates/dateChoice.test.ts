/*
 * Takes selections in the server's form through reading, describing and writing, and compares the
 * result with the start. The table holds one selection per line with the words a user sees for it;
 * the tests after it cover input in other forms and input that can't be read.
 */
import type { DateSelection } from '@/api'
import { createTranslate } from '@/i18n/translate'
import { reports } from '@/i18n/catalogues/en/reports'

import { readCount, readSelection, selectionOf, startingChoice } from './dateChoice'
import { describeSelection } from './dateTexts'

/**
 * Translates with the real English catalogue, so a changed text there also changes the words
 * expected here.
 */
const t = createTranslate({ en: reports }, 'en')
/**
 * Months count from 0, so this is 20 December 2026. The minutes matter because the server's text
 * holds them.
 */
const noon = new Date(2026, 11, 20, 14, 5)

/**
 * With -1 for the number of entries, each line of the table ends in the same limit.
 */
const select = (type: string, value: Record<string, unknown>): DateSelection => ({
  type,
  value: { ...value, maximumResults: -1 },
})

// Two dates at the same moment are read as a day and described by one date. In the custom periods,
// `index` 2 is a week from Monday, and 15 a day of the month.
test.each<[DateSelection, string[]]>([
  [select('historyselectionmodel', {}), ['All History']],
  [select('todayselectionmodel', {}), ['Today']],
  [
    select('specificdaterangestringselectionmodel', { start: '20/12/202614:05', finish: '24/12/202609:00' }),
    ['Date range', '20.12.2026', '24.12.2026'],
  ],
  [
    select('specificdaterangestringselectionmodel', { start: '20/12/202614:05', finish: '20/12/202614:05' }),
    ['Day', '20.12.2026'],
  ],
  [select('periodselectionmodel', { period: 1, numberOfPeriods: 3 }), ['Last', '3 Weeks']],
  [
    select('specificdateperiodselectionmodel', { index: 2, period: 1, numberOfPeriods: 4 }),
    ['Last custom', '4 Weeks', 'Mon-Sun'],
  ],
  [
    select('specificdateperiodselectionmodel', { index: 15, period: 2, numberOfPeriods: 2 }),
    ['Last custom', '2 Months', 'Month starts on 15'],
  ],
])('%j is read, described and given back as it was', (selection, words) => {
  expect(selectionOf(readSelection(selection))).toEqual(selection)
  const { kind, dates, limit } = describeSelection(selection, t, 'dd.MM.yyyy')
  expect([kind, ...dates]).toEqual(words)
  expect(limit).toBe('All within dates')
})

test('milliseconds become the text that the server reads, and texts for numbers are numbers', () => {
  // The same moment once as text and once as number: only if both are read alike does this become
  // a day.
  const times = { start: String(noon.getTime()), finish: noon.getTime(), maximumResults: '3' }
  const choice = readSelection({ type: 'specificdaterangeselectionmodel', value: times })
  expect(choice.kind).toBe('day')
  expect(selectionOf(choice)).toEqual({
    type: 'specificdaterangestringselectionmodel',
    value: { start: '20/12/202614:05', finish: '20/12/202614:05', maximumResults: 3 },
  })
})

test('what cannot be read leaves the choice as it is', () => {
  // 5 differs from the starting -1, so the test notices if the choice is replaced by a fresh one.
  // A 0 counts as not given.
  const choice = { ...startingChoice(noon), maximumResults: 5 }
  const odd = { start: 'yesterday', finish: null, maximumResults: 0 }
  expect(readSelection({ type: 'specificdaterangestringselectionmodel', value: odd }, choice)).toMatchObject({
    from: choice.from,
    to: choice.to,
    maximumResults: 5,
  })
  expect(readSelection({ type: 'unknown', value: {} }, choice)).toEqual(choice)
})

// `Number` alone would take "1e3" for 1000; the check of the digits refuses it, yet lets "7.0"
// pass.
test.each([
  ['7', 7],
  ['07', 7],
  ['7.0', 7],
  ['0', undefined],
  ['-2', undefined],
  ['2.5', undefined],
  ['1e3', undefined],
])('"%s" periods are %s', (text, count) => expect(readCount(text)).toBe(count))
