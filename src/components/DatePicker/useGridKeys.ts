export interface GridMoves {
  columns: number
  /** Makes the cell that stands so many places further the current one. */
  move: (places: number) => void
  turnPage: (pages: number) => void
}

/** Phones lead a keyboard's focus through a grid by themselves. */
export const useGridKeys = (_moves: GridMoves) => ({
  grid: {},
  cell: (_isCurrent: boolean) => ({}),
  focusCell: () => {},
})
