import { computed } from 'mobx'

import type { CellLocation, TableCellRecord } from '@/components'
import { type CellCoords, type Field, isEmpty, isFilledByItself, isList } from '@/forms/engine'
import type { TableItem } from '@/forms/entry'
import { observeFields } from '@/state'

import { nameInTable } from './cellName'
import { FAINT, FormCell, type OpenValues } from './FormCell'
import { cellMenu, rowCanBeDeleted, rowMenu } from './menus'
import { isCell, nextPlace } from './neighbour'
import { addRows, startSlider, tableOf } from './rows'
import { TableMenu } from './TableMenu'

interface OpenTable extends OpenValues {
  table: TableItem
  /** The entry can only be looked at. */
  isPreview: () => boolean
}

type Row = readonly FormCell[]

const listOf = (cells: unknown): readonly unknown[] => (isList(cells) ? cells : [])

/** The table of one entry while it is open in full. Its rows are filled from the top. */
export class TableEditor {
  /** The columns that show. */
  readonly columns: readonly Field[]
  readonly menu = new TableMenu()
  /** The cell that is edited. */
  activeCell: CellCoords | undefined = undefined
  private readonly open: OpenTable
  /** Made as the table grows: a row's cells follow what the form holds there. */
  private readonly madeRows: Row[] = []
  private readonly madeIndex: TableCellRecord[] = []

  constructor(open: OpenTable) {
    this.open = open
    this.columns = open.table.fields.filter(({ properties }) => properties.visibility !== 'Hidden')
    // Entries lock as time goes by, so what depends on it is worked out each time.
    observeFields(this, { except: ['columns', 'menu', 'open', 'madeRows', 'madeIndex', 'isPreview'] })
  }

  get isPreview() {
    return this.open.isPreview()
  }

  get rowCount() {
    return this.cellsOf(this.open.table.fields[0]?.safeName).length
  }

  get rows(): readonly Row[] {
    const { rowCount, madeRows } = this
    while (madeRows.length < rowCount) madeRows.push(this.makeRow(madeRows.length))
    return madeRows.slice(0, rowCount)
  }

  /** The first row without any value after it. Those after this one are still to come. */
  get firstEmptyRow() {
    return this.firstEmptyOf(this.columns, (key) => this.cellsOf(key))
  }

  get activeField() {
    return this.activeCell && this.columns[this.activeCell.column]
  }

  get activeName() {
    const { activeCell, activeField } = this
    return activeCell && activeField && this.nameOf(activeField, activeCell)
  }

  get canAddRows() {
    const { addRowText } = this.open.table.masterFieldSettings
    return !this.isPreview && addRowText?.toLowerCase() !== 'hidden'
  }

  get isActiveLocked() {
    return this.activeCell !== undefined && this.isCellLocked(this.activeCell)
  }

  /** Where the keyboard's "next" leads. In a text of several lines the key makes a new one. */
  get nextCell() {
    if (this.activeField?.formItemType === 'Paragraph Text') return undefined
    const size = { rows: this.rowCount, columns: this.columns.length }
    return this.activeCell && nextPlace(this.activeCell, size, (place) => this.canEdit(place))
  }

  /**
   * Of an entry that exists already, a table can keep the rows that were filled in when it was opened. One that was left
   * empty between them can still be filled in.
   */
  isLocked(row: number) {
    const { form } = this.open
    return (
      row < this.lockedRowCount &&
      this.keysOf(this.enteredColumns).some((key) => !isEmpty(listOf(form.initialValueOf(key))[row]))
    )
  }

  canEdit(coords: CellCoords) {
    return Boolean(this.columns[coords.column]?.isEnterable) && !this.isPreview && !this.isCellLocked(coords)
  }

  /** Opens the cell that has led to the table, unless the user is at another one by now. */
  begin(coords: CellCoords) {
    if (!this.activeCell) this.press(coords)
  }

  /** Opens a cell that was pressed. What is wrong can be mended wherever it stands. */
  press({ row, column }: CellCoords) {
    // What is still being typed may be the first in its row.
    this.open.form.flush()
    const isWrong = Boolean(this.rows[row]?.[column]?.error)
    this.edit({ row: isWrong ? row : Math.min(row, this.firstEmptyRow), column })
  }

  edit(coords: CellCoords | undefined) {
    this.activeCell = isCell(coords) ? coords : undefined
    const { activeCell, activeField } = this
    if (activeCell && activeField && this.canEdit(activeCell)) startSlider(this.open.form, activeField, activeCell)
  }

  addRows(count: number) {
    addRows(this.open.form, this.open.table.fields, count, this.rowCount)
  }

  openCellMenu(coords: CellCoords, location: CellLocation) {
    const field = this.columns[coords.column]
    const isLocked = this.isPreview || this.isCellLocked(coords)
    const canFillDown = this.isBelowLocked(coords.row)
    if (field) this.menu.open(location, cellMenu(this.open, field, coords, { isLocked, canFillDown }))
  }

  /** The number of a row. */
  indexCell(row: number) {
    return (this.madeIndex[row] ??= this.makeIndexCell(row))
  }

  private isFaint(row: number) {
    return row > this.firstEmptyRow || this.isLocked(row)
  }

  private isCellLocked(coords: CellCoords) {
    return this.isLocked(coords.row) && !this.isToBeMended(coords)
  }

  /**
   * The form may ask for more than it did when the row was saved: no entry with such a row could be corrected any more. What
   * has been mended stays open until it is saved.
   */
  private isToBeMended({ row, column }: CellCoords) {
    const { form, viewModel } = this.open
    const field = this.columns[column]
    if (!field) return false
    const before = listOf(form.initialValueOf(field.safeName))[row]
    const now = this.cellsOf(field.safeName)[row]
    if (isEmpty(before) && isEmpty(now)) return field.required
    return before !== now || (viewModel.multiRowsFieldError.get(field.name)?.includes(row + 1) ?? false)
  }

  private nameOf(field: Field, coords: CellCoords) {
    return nameInTable(this.open, { field, coords, columns: this.columns })
  }

  /** What changes the rows after this one leaves the locked ones alone. */
  private isBelowLocked(row: number) {
    return row >= this.lockedRowCount
  }

  private get lockedRowCount() {
    const { table, form, viewModel } = this.open
    if (viewModel.isNewEvent || table.masterFieldSettings['auto-lock-table-row'] !== 'Yes') return 0
    return this.firstEmptyOf(this.enteredColumns, (key) => listOf(form.initialValueOf(key)))
  }

  /** A sum can be 0 without anything to add up, and an earlier entry may have had more rows. */
  private get enteredColumns() {
    return this.columns.filter(({ formItemType }) => !isFilledByItself(formItemType))
  }

  private cellsOf(key = '') {
    return listOf(this.open.form.values[key])
  }

  private firstEmptyOf(columns: readonly Field[], cellsOf: (key: string) => readonly unknown[]) {
    return Math.max(0, ...this.keysOf(columns).map((key) => cellsOf(key).findLastIndex((cell) => !isEmpty(cell)) + 1))
  }

  /** A row that holds only what can't be shown here is in use, too: what is typed next belongs to another. */
  private keysOf(columns: readonly Field[]) {
    const { viewModel, table } = this.open
    return [...columns.map(({ safeName }) => safeName), ...(tableOf(viewModel, table.fields)?.unreadKeys ?? [])]
  }

  private makeRow(row: number): Row {
    return this.columns.map((field, column) => {
      const coords = { row, column }
      const isFaint = () => row > this.firstEmptyRow || this.isCellLocked(coords)
      return new FormCell(this.open, field, coords, {
        nameOf: () => this.nameOf(field, coords).spoken,
        isFaint,
        showsTyping: true,
        onPress: () => this.press(coords),
        onLongPress: (location) => this.openCellMenu(coords, location),
      })
    })
  }

  /** It opens the row's menu, unless the row is locked or still to come. */
  private makeIndexCell(row: number): TableCellRecord {
    const isFaint = computed(() => this.isFaint(row))
    const openMenu = (location: CellLocation) => this.openRowMenu(row, location)
    return {
      value: String(row + 1),
      get style() {
        return isFaint.get() ? FAINT : undefined
      },
      get onLongPress() {
        return isFaint.get() ? undefined : openMenu
      },
    }
  }

  private openRowMenu(row: number, location: CellLocation) {
    if (this.isPreview) return
    const entries = rowMenu(
      this.open,
      { row },
      {
        fields: this.columns,
        canFillDown: this.isBelowLocked(row),
        canDelete: this.isBelowLocked(row) && rowCanBeDeleted(this.open.table.masterFieldSettings, row),
        onDelete: () => this.followDeletion(row),
      },
    )
    this.menu.open(location, entries)
  }

  /** The row that is edited stays the same one, wherever it stands now. */
  private followDeletion(row: number) {
    const { activeCell } = this
    if (!activeCell || activeCell.row < row) return
    this.activeCell = activeCell.row === row ? undefined : { ...activeCell, row: activeCell.row - 1 }
  }
}
