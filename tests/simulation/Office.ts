import type { Chance } from '../../site/data/chance'
import type { SimulatedSite } from './SimulatedSite'

type Note = SimulatedSite['notes'][number]

/** Staff at a computer of the site: they add to entries that others have made, lock some of them and delete a few. */
export class Office {
  /** What they have written into entries, by the ids of those. */
  private readonly remarks = new Map<number, string>()
  /** What stood in entries as they were locked. */
  private readonly locked = new Map<number, string>()
  private readonly everLocked = new Set<string>()
  private readonly site: SimulatedSite
  private readonly chance: Chance
  private readonly note: (text: string) => void

  constructor(site: SimulatedSite, chance: Chance, note: (text: string) => void) {
    this.site = site
    this.chance = chance
    this.note = note
  }

  /** Also one that they have deleted since: until somebody sends it again, the phone can't know. */
  hasLocked(isIn: (text: string) => boolean) {
    return [...this.everLocked].some(isIn)
  }

  remark({ id, text }: Note) {
    const remark = `remark ${this.chance.between(1, 1e6)}`
    this.note(`Somebody else adds "${remark}" to "${text}"`)
    this.site.change(id, ({ rows }) => ({ rows: { ...rows, 0: { ...rows[0], Remark: remark } } }))
    this.remarks.set(id, remark)
  }

  lock({ id, text }: Note) {
    this.note(`Somebody else locks "${text}"`)
    this.site.change(id, () => ({ locked: true }))
    this.locked.set(id, text)
    this.everLocked.add(text)
  }

  delete({ id, text }: Note) {
    this.note(`Somebody else deletes "${text}"`)
    this.site.delete(id)
    this.remarks.delete(id)
    this.locked.delete(id)
  }

  findFaults(notes: readonly Note[]) {
    const find = (id: number) => notes.find((note) => note.id === id)
    return [
      ...[...this.remarks]
        .filter(([id, remark]) => find(id)?.remark !== remark)
        .map(([id, remark]) => `"${remark}" has gone from the entry ${id}`),
      ...[...this.locked]
        .filter(([id, text]) => find(id)?.text !== text)
        .map(([id, text]) => `"${text}" was locked, and is "${find(id)?.text}"`),
    ]
  }
}
