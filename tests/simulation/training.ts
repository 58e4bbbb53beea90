import type { EventJSONValue } from '@/api'
import type { CalculationRunner } from '@/forms/entry/open/FieldCalculator'

import { column, EVENT, field, form, section } from '../../site/data/formBuilder'

export const TRAINING = 503
export const EXERCISE = 'Exercise'

export const training = form(EVENT, TRAINING, 'Training', {}, [
  section('Session', {}, [
    field('Single Line Text', 'Name'),
    field('Number', 'Minutes'),
    field('Number', 'Effort'),
    field('Calculation', 'Load'),
    field('Calculation', 'Volume'),
  ]),
  section('Work', {}, [column('Single Line Text', EXERCISE), column('Number', 'Reps'), column('Number', 'Weight')]),
  // A table of its own, whose rows belong to those above.
  section('Pauses', {}, [column('Number', 'Pause')]),
])

type Rows = EventJSONValue['rows']

/** The coach may have corrected a name: "exercise 3, 12" is what "exercise 3" is called by now. */
export const exerciseIn = (name: string | null | undefined) => (name ?? '').split(', ')

export const numberIn = (text: unknown) => Number(text || 0)

/** As the site's own page would, and the engine. */
export function withSums(rows: Rows): Rows {
  const { Minutes, Effort } = rows[0] ?? {}
  const volume = Object.values(rows).reduce((sum, { Reps, Weight }) => sum + numberIn(Reps) * numberIn(Weight), 0)
  return { ...rows, 0: { ...rows[0], Load: String(numberIn(Minutes) * numberIn(Effort)), Volume: String(volume) } }
}

/** Those below move up. The first row also holds what isn't in the table. */
export function withoutRow(rows: Rows, removed: number): Rows {
  const cellsOf = (row: number) => {
    const { [EXERCISE]: name = '', Reps = '', Weight = '', Pause = '' } = rows[row < removed ? row : row + 1] ?? {}
    return { [EXERCISE]: name, Reps, Weight, Pause }
  }
  return Object.fromEntries(Object.entries(rows).map(([row, cells]) => [row, { ...cells, ...cellsOf(Number(row)) }]))
}

export const trainingRunner: CalculationRunner = {
  runCalculations: (_, { value }) => Promise.resolve({ value: { rows: withSums(value.rows) } }),
  whenFinished: () => Promise.resolve(),
}
