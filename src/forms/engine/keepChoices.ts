import type { EventValue } from './Event'
import type { SimpleField } from './readField'
import { isList } from './values'

/**
 * What a question holds without the choices that aren't offered. `offeredIn` tells for the rows of a cell which are; where
 * it tells nothing, all stay. Gives the value itself while nothing goes.
 */
export function keepChoices(
  value: EventValue,
  field: Pick<SimpleField, 'formItemType'>,
  offeredIn: (rows: readonly number[]) => ((choice: string) => boolean) | undefined,
  rows: readonly number[] = [],
): EventValue {
  if (isList(value)) {
    const cells = value.map((cell, row) => keepChoices(cell, field, offeredIn, [...rows, row]))
    return cells.some((cell, row) => cell !== value[row]) ? cells : value
  }
  if (typeof value !== 'string' || value === '') return value
  const isOffered = offeredIn(rows)
  if (!isOffered) return value
  const choices = field.formItemType === 'Multiple Selection' ? value.split('|') : [value]
  const kept = choices.filter(isOffered)
  return kept.length === choices.length ? value : kept.join('|')
}
