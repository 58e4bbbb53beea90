/** Counted from 1. It has to be told, as only a part of a table exists at any time. */
export type GridPlace = Partial<Record<'rowindex' | 'colindex' | 'rowcount' | 'colcount', number>>

export interface CellKeys {
  /** The properties of the grid. */
  keys: object
  /** A keyboard's focus can go to what the table holds. */
  hasStops: boolean
}

export const placeInGrid = (_place: GridPlace): object => ({})

/** Phones lead a keyboard's focus through a table by rules of their own. */
export const useCellKeys = (_pinnedWidth: number): CellKeys => ({ keys: {}, hasStops: false })
