import type { CellLocation, IconName } from '@/components'
import { observeFields } from '@/state'

export interface MenuEntry {
  text: string
  icon?: IconName
  /** It takes something away. */
  isDangerous?: boolean
  /** An entry that does nothing is a title. */
  run?: () => unknown
}

/** The menu that a long press opens beside a cell. */
export class TableMenu {
  entries: readonly MenuEntry[] = []
  location: CellLocation = { x: 0, y: 0 }

  constructor() {
    observeFields(this)
  }

  get isOpen() {
    return this.entries.length > 0
  }

  open(location: CellLocation, entries: readonly MenuEntry[]) {
    this.location = location
    this.entries = entries
  }

  close() {
    this.entries = []
  }

  /** Once: a second tap would delete the row that has moved up. */
  choose({ run }: MenuEntry) {
    if (!this.isOpen) return
    this.close()
    run?.()
  }
}
