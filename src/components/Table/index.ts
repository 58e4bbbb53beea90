export type { CellLocation, TableCellData, TableCellRecord } from './cellData'
export { type CheckboxState, IndexBox } from './indexColumn'
export { getTypesAndWidths, type ReportColumnType, sortRows } from './reportColumns'
export { Table, type TableProps, type ViewableItems } from './Table'
