/*
 * Runs the examples in the formula documentation as tests, so that a change of the engine or of
 * the text shows up when the two disagree. A matched table row becomes a case: its formula goes
 * into a result field beside the fixed ones, and the outcome must equal the printed result. The
 * last test looks up the names in `CALLS` in the same text.
 */
import { readFileSync } from 'node:fs'

import { calculate, entryOf, item, save } from './formForTests.ts'
import { CALLS } from './formula/calls.ts'

const documentation = readFileSync('docs/formulas.md', 'utf8')

const FIELDS = [
  item('Minutes', 'Whole Number'),
  item('RPE', 'Slider', { options: ['4 - Somewhat hard', '5 - Hard'] }),
  item('Load', 'Number'),
  item('Weight', 'Number'),
  item('Repetitions', 'Whole Number'),
  item('Bed time', 'Time'),
  item('Wake time', 'Time'),
  item('Body weight', 'Number'),
  item('Height', 'Number'),
  item('Sleep', 'Slider', { options: ['Bad', 'Good'], scores: ['1', '5'] }),
  item('Mood', 'Slider', { options: ['Low', 'High'], scores: ['1', '5'] }),
]

/** On a Saturday, 0 days ago. */
const entryBefore = (daysAgo: number) =>
  entryOf(new Date(2027, 2, 20 - daysAgo), {
    Minutes: daysAgo === 0 ? '120' : '60',
    RPE: '5 - Hard',
    Load: daysAgo === 0 ? '600.0' : '300.0',
    Weight: '100.0',
    Repetitions: '5',
    'Bed time': '11:00 PM',
    'Wake time': '6:30 AM',
    'Body weight': '72.0',
    Height: '180.0',
    Sleep: 'Good',
    Mood: 'High',
  })

/**
 * Oldest first, as the engine expects earlier entries. Leaving out 6, 13 and so on up to 55 days
 * ago drops the Sundays, so 52 entries remain.
 */
const earlier = Array.from({ length: 60 }, (_, index) => 60 - index)
  .filter((daysAgo) => daysAgo % 7 !== 6)
  .map(entryBefore)

const [, coaches = ''] = documentation.split('## ')
/**
 * Only rows with a formula in backticks match, so a table's heading and ruler drop out.
 */
const rows = [...coaches.matchAll(/^\| (.+?) +\| (.+?) +\| `(.+?)` +\| (.+?) +\|$/gm)].map((row) => row.slice(1))

it.each(rows)('%s: a %s of %s gives %s', (_, type = '', equation = '', result = '') => {
  const fields = [...FIELDS, item('Result', type, { properties: { equation } })]
  const entry = entryBefore(0)
  const row = type.startsWith('History') ? save(fields, earlier, entry) : calculate(fields, { rows: entry })[0]
  // The printed result sets the precision: 7.25 is compared with two decimals, 7 with none.
  const [, decimals] = result.split('.')
  const text = row?.['Result'] ?? ''
  expect(/^\d/.test(result) ? Number(text).toFixed(decimals?.length) : text).toBe(result)
})

it('names every function', () => {
  const shortNames = new Set(['min', 'max', 'and', 'or', 'not'])
  const names = [...CALLS.keys()].filter((name) => !shortNames.has(name))
  // Only the opening backtick is looked for, so a name followed by its arguments counts.
  expect(names.filter((name) => !documentation.includes(`\`${name}`))).toEqual([])
})
