/** A cell of a table. In a group entry each athlete is a row, and a row of an athlete's own table is a `subrow`. */
export interface CellCoords {
  row: number
  column: number
  subrow?: number | undefined
}
