/**
 * Grids that edit what an open form holds. `FormCell` shows a value and follows it; `rows` and `menus` change whole rows,
 * of a table and of the athletes of a group entry alike; `TableEditor` puts them together for the table of one entry, and
 * `GroupGrid` for the athletes of a group entry.
 */
export { type CellName, nameInTable } from './cellName'
export { columnMark } from './columnMark'
export { firstWrongCell } from './firstWrongCell'
export { FormCell } from './FormCell'
export { GroupGrid } from './GroupGrid'
export type { GroupTab } from './GroupTab'
export { TableEditor } from './TableEditor'
export { tableTitle } from './tableTitle'
