/** Somebody has pressed "Save" on it. */
interface TypedText {
  text: string
  /** They were told that it is saved. */
  isSaved: boolean
}

/** What somebody has entered, whatever has become of it. */
export class TypedEntry {
  readonly name: string
  readonly owner: string
  readonly formId: number
  /** One, or those of a group's athletes. */
  readonly count: number
  readonly texts: TypedText[] = []

  constructor({ name, owner, formId, count }: Pick<TypedEntry, 'name' | 'owner' | 'formId' | 'count'>) {
    this.name = name
    this.owner = owner
    this.formId = formId
    this.count = count
  }

  type() {
    const typed = { text: `${this.name}, text ${this.texts.length + 1}`, isSaved: false }
    this.texts.push(typed)
    return typed
  }

  isIn = (text: string) => text.startsWith(`${this.name},`)

  /** What is wrong with it, by the texts that the site holds and those that wait in the queue. */
  findFaults(stored: readonly string[], waiting: readonly string[]) {
    const lastSaved = this.texts.findLastIndex(({ isSaved }) => isSaved)
    // Whether the ones after it have arrived, nobody could know.
    const allowed = this.texts.slice(Math.max(lastSaved, 0)).map(({ text }) => text)
    const newest = waiting.length > 0 ? waiting : stored
    const outdated = newest.find((text) => !allowed.includes(text))
    return [
      stored.length > this.count && `${this.name} is on the site ${stored.length} times`,
      waiting.length > 1 && `${this.name} waits ${waiting.length} times`,
      lastSaved >= 0 && stored.length < this.count && waiting.length === 0 && `${this.name} has gone`,
      outdated !== undefined && `Of ${this.name} there is "${outdated}", not "${allowed.join('" or "')}"`,
    ].filter((fault) => fault !== false)
  }
}
