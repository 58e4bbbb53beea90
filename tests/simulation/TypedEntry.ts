import { addMonths, format } from 'date-fns'

/** Somebody has pressed "Save" on it. */
interface TypedText {
  text: string
  /** The names of the files that the form showed with it. */
  files: readonly string[]
  /** They were told that it is saved. */
  isSaved: boolean
}

/** As the site has it. */
interface StoredNote {
  userId: number
  text: string
  minutes: number
  times: string
  /** What is in its files. */
  files: readonly string[]
}

/** What somebody has entered, whatever has become of it. */
export class TypedEntry {
  readonly name: string
  readonly owner: string
  /** On which it was typed the last time. */
  phone: string
  readonly formId: number
  /** Whom it is about. */
  readonly athletes: readonly number[]
  readonly texts: TypedText[] = []
  /** Its start, and a date half a year later, beyond the change of the clocks. Nobody changes them. */
  readonly start: Date
  readonly goal: Date
  private readonly times: string
  /** A new entry in its place is of the time that its form shows, which is another one after a flight. */
  private isAnew = false
  /** Files of texts that waited, unseen, while somebody went on with an older one. They join what is typed there. */
  private readonly unseenFiles = new Set<string>()

  constructor({
    name,
    owner,
    phone,
    formId,
    athletes,
    start,
  }: Pick<TypedEntry, 'name' | 'owner' | 'phone' | 'formId' | 'athletes' | 'start'>) {
    this.name = name
    this.owner = owner
    this.phone = phone
    this.formId = formId
    this.athletes = athletes
    this.start = start
    this.goal = addMonths(start, 6)
    this.times = [format(start, 'dd/MM/yyyy HH:mm'), format(this.goal, 'dd/MM/yyyyHH:mm')].join(' ')
  }

  type(files: readonly string[]) {
    const typed = { text: `${this.name}, text ${this.texts.length + 1}`, files, isSaved: false }
    this.texts.push(typed)
    return typed
  }

  /** Somebody else has deleted it, or that of one of the athletes. */
  noteDeleted() {
    this.isAnew = true
    for (const typed of this.texts) typed.isSaved = false
  }

  goOnWith(text: string) {
    const place = this.texts.findIndex((typed) => typed.text === text)
    for (const { files } of this.texts.slice(place + 1)) for (const name of files) this.unseenFiles.add(name)
  }

  /** Of each text and athlete others, so that none can take the place of another one's. */
  minutesOf = (place: number, athlete: number) => place * 1000 + athlete

  isIn = (text: string) => text.startsWith(`${this.name},`)

  filesWith(text: string) {
    return this.texts.find((typed) => typed.text === text)?.files
  }

  /** What is wrong with it, by what the site holds and the texts that wait in the queue. */
  findFaults(entries: readonly StoredNote[], waiting: readonly string[]) {
    const stored = entries.map(({ text }) => text)
    const moved = this.isAnew ? undefined : entries.find(({ times }) => times !== this.times)
    const swapped = entries.find(({ text, minutes, userId }) => {
      const place = this.texts.findIndex((typed) => typed.text === text) + 1
      return minutes !== this.minutesOf(place, userId)
    })
    const lastSaved = this.texts.findLastIndex(({ isSaved }) => isSaved)
    // Whether the ones after it have arrived, nobody could know.
    const allowed = this.texts.slice(Math.max(lastSaved, 0)).map(({ text }) => text)
    const newest = waiting.length > 0 ? waiting : stored
    const outdated = newest.find((text) => !allowed.includes(text))
    const [otherFiles] = entries.flatMap(({ text, files }) => {
      const typed = this.filesWith(text) ?? files
      const expected = files.filter((name) => typed.includes(name) || !this.unseenFiles.has(name))
      return String(expected) === String(typed)
        ? []
        : `"${text}" has the files "${String(files)}", not "${String(typed)}"`
    })
    return [
      stored.length > this.athletes.length && `${this.name} is on the site ${stored.length} times`,
      waiting.length > 1 && `${this.name} waits ${waiting.length} times`,
      lastSaved >= 0 && stored.length < this.athletes.length && waiting.length === 0 && `${this.name} has gone`,
      moved !== undefined && `${this.name} is of ${moved.times}, not ${this.times}`,
      swapped !== undefined && `"${swapped.text}" of ${swapped.userId} has ${swapped.minutes} minutes`,
      otherFiles ?? false,
      outdated !== undefined && `Of ${this.name} there is "${outdated}", not "${allowed.join('" or "')}"`,
    ].filter((fault) => fault !== false)
  }
}
