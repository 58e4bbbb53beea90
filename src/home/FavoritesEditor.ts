import { compareStructural } from 'mobx'

import { mergeLists, observeFields } from '@/state'

import { placeAfter } from './placeAfter'

interface Named {
  id: number
}

export interface FavoritesOnServer {
  /** As they are known now. */
  read: () => readonly number[] | undefined
  /** Tells whether the server has them. `before` is the list that was changed. */
  send: (ids: readonly number[], before: readonly number[]) => Promise<boolean>
}

/**
 * The order in which a user wants their favourites. Favourites that aren't shown now, because of a search or because the
 * server no longer offers them, are kept.
 */
export class FavoritesEditor {
  isSaving = false
  private saved: readonly number[]
  private edited: readonly number[]
  private readonly read: FavoritesOnServer['read']
  private readonly send: FavoritesOnServer['send']

  constructor({ read, send }: FavoritesOnServer) {
    this.saved = [...new Set(read())]
    this.edited = this.saved
    this.read = read
    this.send = send
    observeFields(this, { except: ['read', 'send'] })
  }

  get isChanged() {
    return !compareStructural(this.saved, this.edited)
  }

  add(id: number) {
    // A second press may come before the row has moved.
    this.edited = [...new Set([...this.edited, id])]
  }

  remove(id: number) {
    this.edited = this.edited.filter((other) => other !== id)
  }

  /** `data` are the favourites on view in their new order, of which the one at `to` was dragged. */
  drop({ data, from, to }: { data: readonly Named[]; from: number; to: number }) {
    const dropped = data[to]
    if (from !== to && dropped) this.edited = placeAfter(this.edited, dropped.id, data[to - 1]?.id)
  }

  /** The favourites in their order, and the others in that of the list. */
  split<Item extends Named>(shown: readonly Item[]) {
    return {
      favorites: this.edited.flatMap((id) => shown.find((item) => item.id === id) ?? []),
      others: shown.filter(({ id }) => !this.edited.includes(id)),
    }
  }

  /** One request at a time: of two, the server could keep the older list. */
  async save() {
    const { edited } = this
    this.setSaving(true)
    const isSaved = await this.send(edited, this.saved)
    this.setSaving(false)
    if (isSaved) this.startFrom(edited, [...new Set(this.read() ?? edited)])
    return isSaved
  }

  private setSaving(isSaving: boolean) {
    this.isSaving = isSaving
  }

  /** With what others have changed, and what was changed here while it was being saved. */
  private startFrom(sent: readonly number[], saved: readonly number[]) {
    this.edited = mergeLists({ before: sent, own: this.edited, others: saved })
    this.saved = saved
  }
}
