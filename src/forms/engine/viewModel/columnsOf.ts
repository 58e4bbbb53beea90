import type { EventValue, EventValues } from '../Event'
import { isList } from '../values'

/** The columns of a table that have their rows among the given values. */
export function columnsOf(keys: readonly string[], values: EventValues) {
  return keys.flatMap((key) => {
    const cells: EventValue | undefined = values[key]
    return isList(cells) ? [{ key, cells }] : []
  })
}
