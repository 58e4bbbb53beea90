import type { ViewStyle } from 'react-native'

import type { CellLocation, TableCellData, TableCellRecord } from '@/components'
import type { CellCoords, Field } from '@/forms/engine'
import { ShownSections } from '@/forms/entry'
import { observeFields } from '@/state'

import { nameInGroup } from './cellName'
import { FormCell, type OpenValues } from './FormCell'
import { type GroupTab, tabsOf } from './GroupTab'
import { cellMenu, nameMenu, rowMenu } from './menus'
import { isCell } from './neighbour'
import { addRows, type RowPlace, startSlider, tableOf } from './rows'
import { TableMenu } from './TableMenu'

interface OpenGroup extends OpenValues {
  athletes: {
    readonly count: number
    nameOf: (athlete: number) => string
    /** Why the server doesn't have this athlete's entry, though it has those of others. */
    errorOf: (athlete: number) => string | undefined
  }
  /** The entries can only be looked at. */
  isPreview: () => boolean
}

export interface GroupLine {
  cells: readonly TableCellData[]
  /** The athlete's number, which opens the menu of the line. */
  index: TableCellRecord
}

/** The names stand in the first column. Those of the fields follow. */
const FIRST_FIELD = 1

/** The lines of one athlete look like one row beside their table. */
const JOINED: ViewStyle = { borderBottomColor: 'transparent' }

/** One form for a whole group: a line for each athlete, and a tab for each section and table of the form. */
export class GroupGrid {
  readonly tabs: readonly GroupTab[]
  readonly menu = new TableMenu()
  tab: GroupTab | undefined
  /** The cell that is edited. */
  activeCell: CellCoords | undefined = undefined
  private readonly open: OpenGroup
  /** Made once: their cells follow what the form holds. */
  private readonly madeLines = new Map<GroupTab, Map<string, GroupLine>>()

  constructor(open: OpenGroup) {
    this.open = open
    const sections = new ShownSections(open).shown.map(({ entry }) => entry)
    this.tabs = tabsOf(open, sections, open.athletes.count)
    this.tab = this.tabs[0]
    // Entries lock as time goes by, so what depends on it is worked out each time.
    observeFields(this, { except: ['tabs', 'menu', 'open', 'madeLines', 'linesOf', 'isPreview'] })
  }

  get isPreview() {
    return this.open.isPreview()
  }

  get athleteCount() {
    return this.open.athletes.count
  }

  get lines(): readonly GroupLine[] {
    return this.tab ? this.linesOf(this.tab) : []
  }

  get rows() {
    return this.lines.map(({ cells }) => cells)
  }

  get activeField() {
    return this.activeCell && this.fieldAt(this.activeCell)
  }

  get activeName() {
    const { activeCell, activeField, tab } = this
    return activeCell && activeField && tab && this.nameIn(tab, activeField, activeCell)
  }

  /** Of the athlete whose cell is edited, in a table. */
  get activeRowCount() {
    return this.activeCell && this.tab?.table ? this.tab.rowCountOf(this.activeCell.row) : undefined
  }

  /** Where the keyboard's "next" leads: down the column, as a coach's list does, and never into another one unseen. */
  get nextCell(): CellCoords | undefined {
    const { tab, activeCell } = this
    if (!tab || !activeCell) return undefined
    const line = tab.places.findIndex(({ row, subrow }) => row === activeCell.row && subrow === activeCell.subrow)
    const next = tab.places[line + 1]
    return next && { ...next, column: activeCell.column }
  }

  select(tab: GroupTab) {
    this.activeCell = undefined
    this.tab = tab
  }

  edit(coords: CellCoords | undefined) {
    // Another one each time: a cell that is pressed again is gone to again.
    this.activeCell = isCell(coords) ? { ...coords } : undefined
    const { activeCell, activeField } = this
    if (activeCell && activeField && this.canEdit(activeField)) startSlider(this.open.form, activeField, activeCell)
  }

  /** To the table of the athlete whose cell is edited. */
  addRows(count: number) {
    const { tab, activeCell } = this
    // With the columns that only the calculations see.
    const table = tab?.table && tableOf(this.open.viewModel, tab.table.fields)
    if (!table || !activeCell) return
    addRows(this.open.form, table.fields, count, tab.rowCountOf(activeCell.row), activeCell.row)
  }

  /** Shows the first tab where something is wrong. Gives the first wrong cell there, to be edited, and its field. */
  showFirstError() {
    for (const tab of this.tabs) {
      const cells = this.linesOf(tab).flatMap((line) => line.cells)
      const wrong = cells.find((cell): cell is FormCell => cell instanceof FormCell && cell.error !== undefined)
      if (wrong) {
        this.select(tab)
        return { coords: wrong.coords, field: this.fieldAt(wrong.coords) }
      }
    }
    return undefined
  }

  private fieldAt({ column }: CellCoords) {
    return this.tab?.columns[column - FIRST_FIELD]
  }

  private nameIn({ columns }: GroupTab, field: Field, coords: CellCoords) {
    return nameInGroup(this.open, this.open.athletes.nameOf(coords.row), { field, coords, columns })
  }

  private canEdit(field: Field | undefined) {
    return Boolean(field?.isEnterable) && !this.isPreview
  }

  private linesOf(tab: GroupTab) {
    const made = this.madeLines.get(tab) ?? new Map<string, GroupLine>()
    this.madeLines.set(tab, made)
    return tab.places.map((place) => {
      const key = `${place.row} ${place.subrow}`
      const line = made.get(key) ?? this.makeLine(tab, place)
      made.set(key, line)
      return line
    })
  }

  private makeLine(tab: GroupTab, place: RowPlace): GroupLine {
    const cells = tab.columns.map((field, index) => {
      const coords = { ...place, column: index + FIRST_FIELD }
      return new FormCell(this.open, field, coords, {
        nameOf: () => this.nameIn(tab, field, coords).spoken,
        showsTyping: true,
        onPress: () => this.edit(coords),
        onLongPress: (location) =>
          this.menu.open(location, cellMenu(this.open, field, coords, { isLocked: this.isPreview, canFillDown: true })),
      })
    })
    return { cells: [this.nameCell(tab, place), ...cells], index: this.indexCell(tab, place) }
  }

  /** The athlete's name stands beside the first of their lines. */
  private nameCell(tab: GroupTab, place: RowPlace): TableCellRecord {
    const { row, subrow = 0 } = place
    const { menu } = this
    const { nameOf, errorOf } = this.open.athletes
    const isFirst = subrow === 0
    return {
      get value() {
        return isFirst ? nameOf(row) : ''
      },
      get error() {
        return isFirst ? errorOf(row) : undefined
      },
      get style() {
        return tab.isFollowed(place) ? JOINED : undefined
      },
      onLongPress: isFirst ? (location) => menu.open(location, nameMenu(nameOf(row))) : undefined,
    }
  }

  private indexCell(tab: GroupTab, place: RowPlace): TableCellRecord {
    const { row, subrow = 0 } = place
    const number = String(row + 1)
    return {
      value: subrow > 0 ? '' : number,
      'aria-label': tab.table ? `${number}.${subrow + 1}` : number,
      get style() {
        return tab.isFollowed(place) ? JOINED : undefined
      },
      onLongPress: (location) => this.openRowMenu(tab, place, location),
    }
  }

  /** In a section the athletes are the rows, and nobody takes one of them out. */
  private openRowMenu(tab: GroupTab, place: RowPlace, location: CellLocation) {
    if (this.isPreview) return
    const hasSeveral = tab.rowCountOf(place.row) > 1
    const entries = rowMenu(this.open, place, {
      fields: tab.columns,
      canFillDown: !tab.table || hasSeveral,
      canDelete: tab.table !== undefined && hasSeveral,
      onDelete: () => this.followDeletion(place),
    })
    this.menu.open(location, entries)
  }

  /** The row that is edited stays the same one, wherever it stands now. */
  private followDeletion({ row, subrow = 0 }: RowPlace) {
    const { activeCell } = this
    if (!activeCell || activeCell.row !== row || (activeCell.subrow ?? 0) < subrow) return
    this.activeCell = activeCell.subrow === subrow ? undefined : { ...activeCell, subrow: (activeCell.subrow ?? 0) - 1 }
  }
}
