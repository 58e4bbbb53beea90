import { matcherOf } from '@/i18n'
import { observeFields } from '@/state'

export interface ChecklistItem {
  id: string
  name: string
}

export interface ChecklistSection {
  title: string
  items: readonly ChecklistItem[]
}

/** Things to tick, with a search among them. What the search hides keeps its tick. */
export class Checklist {
  search = ''
  private ticked: ReadonlySet<string>
  private readonly all: readonly ChecklistSection[]

  constructor(sections: readonly ChecklistSection[], ticked: Iterable<string>) {
    this.all = sections
    this.ticked = new Set(ticked)
    observeFields(this, { except: ['all'] })
  }

  /** What the search leaves. */
  get sections(): readonly ChecklistSection[] {
    if (!this.search) return this.all
    const matches = matcherOf(this.search)
    return this.all.map(({ title, items }) => ({ title, items: items.filter(({ name }) => matches(name)) }))
  }

  get isAllListedTicked() {
    return this.listed.every(({ id }) => this.ticked.has(id))
  }

  get listedTickCount() {
    return this.listed.filter(({ id }) => this.ticked.has(id)).length
  }

  /** In their order, those that the search hides included. */
  get tickedItems() {
    return this.all.flatMap(({ items }) => items).filter(({ id }) => this.ticked.has(id))
  }

  isTicked(id: string) {
    return this.ticked.has(id)
  }

  searchFor(text: string) {
    this.search = text
  }

  toggle(id: string) {
    const ticked = new Set(this.ticked)
    if (!ticked.delete(id)) ticked.add(id)
    this.ticked = ticked
  }

  /** Of those that are listed. */
  toggleAll() {
    if (this.isAllListedTicked) this.untickAll()
    else this.ticked = new Set([...this.ticked, ...this.listed.map(({ id }) => id)])
  }

  untickAll() {
    const listed = new Set(this.listed.map(({ id }) => id))
    this.ticked = new Set([...this.ticked].filter((id) => !listed.has(id)))
  }

  private get listed() {
    return this.sections.flatMap(({ items }) => items)
  }
}
