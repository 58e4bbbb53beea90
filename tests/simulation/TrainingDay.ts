import { readEvent } from '@/offline'

import { InterruptedDays } from './InterruptedDays'
import type { OpenedForm } from './startApp'
import { EXERCISE, numberIn, training, TRAINING, trainingRunner, withoutRow, withSums } from './training'

const ATHLETE = 'maya.thornton'
const ACTIONS = 50
const SECOND = 1000
const MINUTE = 60 * SECOND

/** Hers are the minutes, weights and pauses, his the effort and the repetitions. */
type Person = 'athlete' | 'coach'

interface Typed {
  value: number
  /** She was told that it is saved, or he has entered it at the site. */
  isSaved: boolean
}

/** A training on her screen. */
interface Desk {
  name: string
  openForm: OpenedForm
  /** What she has typed since it was saved. */
  unsaved: Typed[]
}

/**
 * A day on which an athlete and her coach write into the same trainings: she in the app, with a bad line, and he at the site.
 * Neither changes a number of the other, so all of them have to be in their rows in the evening.
 */
export class TrainingDay extends InterruptedDays<Desk> {
  /** By training, exercise and column, the newest last. */
  private readonly typed = new Map<string, Typed[]>()
  /** Those who have deleted an exercise, by its name. It stays if the other has changed it meanwhile. */
  private readonly deleted = new Map<string, Set<Person>>()
  private count = 0

  protected readonly actions = [
    ...Array.from({ length: 2 }, () => () => this.enter()),
    ...Array.from({ length: 6 }, () => () => this.goOn()),
    ...Array.from({ length: 2 }, () => () => this.reopen()),
    ...Array.from({ length: 6 }, () => () => this.coach()),
    ...Array.from({ length: 3 }, () => () => this.toggleConnection()),
    () => this.changeLine(),
    () => this.planKill(),
    () => this.restart(),
    () => this.endSessions(),
  ]

  constructor(seed: number) {
    super(seed, { forms: [training] })
  }

  /** Gives what was wrong in the evening; nothing after a good day. */
  async live() {
    await this.signIn()
    await this.waitFor(this.app.offlineForms.saveAllOfflineFormData([{ id: TRAINING }]))
    this.site.worsenLine(true)
    await this.act(ACTIONS)
    await this.spendEvening()
    return this.findFaults()
  }

  protected override startApp() {
    return super.startApp(trainingRunner)
  }

  protected async signIn() {
    if ((await this.waitFor(this.app.signIn(ATHLETE))) !== true) this.note('She is not let in')
    await this.pass(SECOND)
  }

  private next() {
    this.count += 1
    return this.count
  }

  private noteTyped(place: string, by: Person): Typed {
    const typed = { value: this.next(), isSaved: by === 'coach' }
    this.note(`The ${by} enters ${place}: ${typed.value}`)
    this.typed.set(place, [...(this.typed.get(place) ?? []), typed])
    return typed
  }

  private noteDeleted(exercise: string, by: Person) {
    this.note(`The ${by} deletes ${exercise}`)
    this.deleted.set(exercise, new Set([...(this.deleted.get(exercise) ?? []), by]))
  }

  private async enter() {
    const openForm = await this.waitFor(this.app.openForm({ formId: TRAINING }))
    if (!openForm) return
    const name = `training ${this.next()}`
    openForm.ready.form.handleChange('Name', name)
    await this.work({ name, openForm, unsaved: [] })
  }

  private async reopen() {
    const { entries } = this.site
    if (this.app.offline.isOfflineMode || entries.length === 0) return
    const { id, rows } = this.chance.pick(entries)
    const name = rows[0]?.['Name'] ?? ''
    if (this.desks.some((desk) => desk.name === name)) return
    const openForm = await this.waitFor(
      this.app.openForm({ formId: TRAINING, eventId: Number(id), isOfflineEntry: false }),
    )
    if (openForm) await this.work({ name, openForm, unsaved: [] })
  }

  private async work(desk: Desk) {
    this.desks.push(desk)
    await this.edit(desk)
  }

  private async goOn() {
    if (this.desks.length === 0) {
      await this.enter()
      return
    }
    const desk = this.chance.pick(this.desks)
    await this.edit(desk)
    if (this.chance.happens(0.2)) this.leave(desk)
  }

  /** She changes a thing or two, and saves. */
  private async edit(desk: Desk) {
    const { form } = desk.openForm.ready
    const enter = (place: string, path: string) => {
      const typed = this.noteTyped(`${desk.name}/${place}`, 'athlete')
      desk.unsaved.push(typed)
      form.handleChange(path, typed.value)
    }
    for (let changes = this.chance.between(1, 2); changes > 0; changes--) {
      const exercises = [form.valueAt(EXERCISE)].flat().map(String)
      const filled = exercises.flatMap((name, row) => (name ? [{ name, row }] : []))
      const what = this.chance.pick(['minutes', 'add', 'weight', 'weight', 'pause', 'pause', 'delete'])
      if (what === 'minutes') enter('/Minutes', 'Minutes')
      else if (what === 'add' || filled.length === 0) {
        const name = `exercise ${this.next()}`
        form.handleChange(`${EXERCISE}[${filled.length}]`, name)
        enter(`${name}/Weight`, `Weight[${filled.length}]`)
      } else {
        const { name, row } = this.chance.pick(filled)
        if (what === 'weight') enter(`${name}/Weight`, `Weight[${row}]`)
        else if (what === 'pause') enter(`${name}/Pause`, `Pause[${row}]`)
        else {
          form.removeRow({ keys: new Set([EXERCISE, 'Reps', 'Weight', 'Pause']), rows: [row] })
          this.noteDeleted(name, 'athlete')
        }
      }
    }
    await this.save(desk)
  }

  private async save({ name, openForm, unsaved }: Desk) {
    const { saving } = openForm
    if (!saving) return
    void saving.save('saveAndContinue')
    for (let waited = 0; saving.phase === 'saving' && waited < MINUTE; waited += 100) {
      await this.pass(100)
      const { outcome, phase } = saving
      if (phase === null && outcome?.name === 'maybeSaved') {
        void saving.settleSimilar(outcome, this.isOnSite(outcome.similarIds, 'Name', name))
      }
    }
    const isSaved = saving.phase === 'saved' && !this.device.isKilled
    if (isSaved) for (const typed of unsaved.splice(0)) typed.isSaved = true
    this.note(`She saves ${name}: ${isSaved ? 'saved' : 'not saved'}`)
    saving.stopWaiting()
    await this.pass(3 * SECOND)
  }

  private async coach() {
    // Whoever reads an entry and saves it in the same moment can't know of what comes between.
    const { entries, isQuiet } = this.site
    if (!isQuiet || entries.length === 0) return
    const { id, rows } = this.chance.pick(entries)
    const session = rows[0]?.['Name'] ?? ''
    const enter = (place: string) => String(this.noteTyped(`${session}/${place}`, 'coach').value)
    const exercises = Object.entries(rows).flatMap(([row, cells]) =>
      cells[EXERCISE] ? [{ row, name: cells[EXERCISE] }] : [],
    )
    const what = this.chance.pick(['effort', 'add', 'reps', 'reps', 'delete'])
    const change = (before: typeof rows) => {
      if (what === 'effort') return withSums({ ...before, 0: { ...before[0], Effort: enter('/Effort') } })
      if (what === 'add' || exercises.length === 0) {
        const [row, name] = [exercises.length, `exercise ${this.next()}`]
        return withSums({ ...before, [row]: { ...before[row], [EXERCISE]: name, Reps: enter(`${name}/Reps`) } })
      }
      const { row, name } = this.chance.pick(exercises)
      if (what === 'reps') return withSums({ ...before, [row]: { ...before[row], Reps: enter(`${name}/Reps`) } })
      this.noteDeleted(name, 'coach')
      return withSums(withoutRow(before, Number(row)))
    }
    this.site.change(Number(id), (entry) => ({ rows: change(entry.rows) }))
  }

  /** She takes up nothing that she had begun. */
  protected override async restart() {
    for (const desk of this.desks) desk.openForm.leave(true)
    await super.restart()
  }

  private async spendEvening() {
    this.note('Evening')
    this.site.worsenLine(false)
    this.site.connect()
    await this.pass(10 * MINUTE)
    for (const desk of this.desks) await this.edit(desk)
    await this.restart()
    await this.pass(10 * MINUTE)
    const { queue } = this.app
    const findQuestion = () => queue.heldBack.find(({ error }) => error === 'maybeSaved')
    for (let entry = findQuestion(); entry; entry = findQuestion()) {
      queue.settleSimilar(entry.id, this.isOnSite(entry.similarIds, 'Name', readEvent(entry).values['Name']))
      await this.pass(MINUTE)
    }
    this.diary.push(...queue.unsent.map(({ error }) => `Still waits: ${error}`))
    this.endApp()
  }

  private findFaults() {
    const stored = new Map<string, number>()
    const faults = []
    for (const { rows } of this.site.entries) {
      const { Name: name = '', ...first } = rows[0] ?? {}
      const { Load, Volume } = withSums(rows)[0] ?? {}
      if (numberIn(first['Load']) !== numberIn(Load)) faults.push(`${name} has the load ${first['Load']}, not ${Load}`)
      if (numberIn(first['Volume']) !== numberIn(Volume))
        faults.push(`${name} has the volume ${first['Volume']}, not ${Volume}`)
      const note = (place: string, text: unknown) => {
        const key = `${name}/${place}`
        if (stored.has(key)) faults.push(`${key} is there twice`)
        stored.set(key, numberIn(text))
      }
      note('/Minutes', first['Minutes'])
      note('/Effort', first['Effort'])
      for (const { [EXERCISE]: exercise, Reps, Weight, Pause } of Object.values(rows)) {
        if (!exercise) continue
        note(`${exercise}/Reps`, Reps)
        note(`${exercise}/Weight`, Weight)
        note(`${exercise}/Pause`, Pause)
      }
    }
    for (const [place, typed] of this.typed) {
      const [, exercise = '', column] = place.split('/')
      // What somebody has deleted may come back with what waits on her phone, and without what the other had entered.
      const deletedBy = this.deleted.get(exercise)
      const value = stored.get(place)
      if (deletedBy && (!value || deletedBy.has(column === 'Reps' ? 'coach' : 'athlete'))) continue
      const lastSaved = typed.findLastIndex(({ isSaved }) => isSaved)
      const allowed = typed.slice(Math.max(lastSaved, 0)).map((known) => known.value)
      if (lastSaved >= 0 && !allowed.includes(value ?? 0))
        faults.push(`${place} is ${value}, not ${allowed.join(' or ')}`)
    }
    return faults
  }
}
