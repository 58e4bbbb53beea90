import { sortStrings } from '@/forms/engine'
import { WIDGETS } from '@/settings'
import { observeFields } from '@/state'

import { placeAfter } from './placeAfter'

/** A row of the editor's one list: the active widgets, what parts them from the others, and these. */
export type EditorRow<Widget> =
  | { status: 'active' | 'inactive'; widget: Widget }
  | { status: 'emptyActiveList' | 'separator' | 'emptyInactiveList' }

interface Drop<Widget> {
  /** The rows in their new order. */
  data: readonly EditorRow<Widget>[]
  from: number
  to: number
}

const idOf = (row: EditorRow<{ id: string }> | undefined) => (row && 'widget' in row ? row.widget.id : undefined)

/**
 * Which widgets the home screen shows, and in which order. Ids that the user doesn't see here, for want of a permission
 * or because of a search, keep their places.
 */
export class WidgetEditor {
  active: readonly string[]
  private inactive: readonly string[]

  constructor(stored: readonly string[]) {
    this.active = [...new Set(stored)]
    this.inactive = Object.keys(WIDGETS)
      .filter((id) => !stored.includes(id))
      .toSorted(sortStrings)
    observeFields(this)
  }

  add(id: string) {
    this.inactive = this.inactive.filter((other) => other !== id)
    // A second press may come before the row has moved.
    this.active = [...new Set([...this.active, id])]
  }

  remove(id: string) {
    this.active = this.active.filter((other) => other !== id)
    this.inactive = [...new Set([...this.inactive, id])].toSorted(sortStrings)
  }

  drop({ data, from, to }: Drop<{ id: string }>) {
    const id = idOf(data[to])
    if (from === to || id === undefined) return
    const above = idOf(data[to - 1])
    const isActive = to < data.findIndex(({ status }) => status === 'separator')
    const [target, source] = isActive ? [this.active, this.inactive] : [this.inactive, this.active]
    const [placed, left] = [placeAfter(target, id, above), source.filter((other) => other !== id)]
    this.active = isActive ? placed : left
    this.inactive = isActive ? left : placed
  }

  /** Of the widgets that can be shown now. A search that finds nothing isn't an empty list. */
  rowsOf<Widget extends { id: string }>(shown: readonly Widget[], isSearching: boolean): EditorRow<Widget>[] {
    const rows = (ids: readonly string[], status: 'active' | 'inactive') =>
      ids.flatMap((id): EditorRow<Widget>[] => {
        const widget = shown.find((candidate) => candidate.id === id)
        return widget ? [{ status, widget }] : []
      })
    const inactive = rows(this.inactive, 'inactive')
    return [
      ...(this.active.length === 0 && !isSearching ? [{ status: 'emptyActiveList' as const }] : []),
      ...rows(this.active, 'active'),
      { status: 'separator' },
      ...inactive,
      ...(inactive.length === 0 && !isSearching ? [{ status: 'emptyInactiveList' as const }] : []),
    ]
  }
}
