import { compareStructural, computed } from 'mobx'

import { athleteRowCount, type Field, isList } from '@/forms/engine'
import { isTableItem, type SectionEntry, type TableItem } from '@/forms/entry'

import type { OpenValues } from './FormCell'
import type { RowPlace } from './rows'
import { tableTitle } from './tableTitle'

interface TabSource {
  open: OpenValues
  athleteCount: number
  label: string
  /** With its section, as many have a table. */
  name: string
  fields: readonly Field[]
  table?: TableItem
}

/** What the grid of a group entry shows at one time: the plain fields of a section, or one of its tables. */
export class GroupTab {
  readonly label: string
  readonly name: string
  readonly table: TableItem | undefined
  readonly columns: readonly Field[]
  private readonly source: TabSource
  private readonly lines = computed(() => this.findPlaces(), { equals: compareStructural })

  constructor(source: TabSource) {
    this.source = source
    this.label = source.label
    this.name = source.name
    this.table = source.table
    // It tells whom an entry is about, and here everybody has their own.
    this.columns = source.fields.filter(({ formItemType }) => formItemType !== 'Multiple Athletes')
  }

  /** An athlete has a line, and in a table one for each row of their own. Another list only when a line comes or goes. */
  get places(): readonly RowPlace[] {
    return this.lines.get()
  }

  rowCountOf(athlete: number) {
    const { values } = this.source.open.form
    const cellsOf = ({ safeName }: Field) => {
      const ofAthletes = values[safeName]
      return isList(ofAthletes) ? ofAthletes[athlete] : undefined
    }
    return athleteRowCount(this.columns, cellsOf) ?? 0
  }

  /** The next line is the same athlete's. */
  isFollowed({ row, subrow }: RowPlace) {
    return subrow !== undefined && subrow + 1 < this.rowCountOf(row)
  }

  private findPlaces(): RowPlace[] {
    if (this.columns.length === 0) return []
    const athletes = Array.from({ length: this.source.athleteCount }, (_, row) => row)
    if (!this.table) return athletes.map((row) => ({ row }))
    return athletes.flatMap((row) => Array.from({ length: this.rowCountOf(row) }, (_, subrow) => ({ row, subrow })))
  }
}

/** A tab for each section, followed by those of its tables. */
export function tabsOf(open: OpenValues, sections: readonly SectionEntry[], athleteCount: number) {
  const { t } = open.viewModel.i18n
  const create = (tab: Omit<TabSource, 'open' | 'athleteCount'>) => new GroupTab({ open, athleteCount, ...tab })
  return sections.flatMap(({ name: sectionName, data }, index) => {
    const section = sectionName || t('screens.form.section-title', { sectionCount: index + 1 })
    const fields = data.filter((item): item is Field => !isTableItem(item))
    return [
      create({ label: section, name: section, fields }),
      ...data.filter(isTableItem).map((table) => {
        const label = tableTitle(t, table.tableCount)
        return create({ label, name: `${label}, ${section}`, fields: table.fields, table })
      }),
    ]
  })
}
