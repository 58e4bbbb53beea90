import { readEvent } from '@/offline'

import { InterruptedDays } from './InterruptedDays'
import type { OpenedForm } from './startApp'
import { EXERCISE, exerciseIn, numberIn, training, TRAINING, trainingRunner, withoutRow, withSums } from './training'

const ATHLETE = 'maya.thornton'
const ACTIONS = 50
const SECOND = 1000
const MINUTE = 60 * SECOND

/** Hers are the minutes, weights and pauses, his the effort and the repetitions. He also corrects hers. */
type Person = 'athlete' | 'coach'

interface Typed {
  value: number
  by: Person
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
 * He corrects only what is the newest, so all of it has to be in its row in the evening.
 */
export class TrainingDay extends InterruptedDays<Desk> {
  /** By training, exercise and column, the newest last. */
  private readonly typed = new Map<string, Typed[]>()
  /** Those who have deleted an exercise, by its name. It stays if the other has changed it meanwhile. */
  private readonly deleted = new Map<string, Set<Person>>()
  private count = 0
  /** Some days have small tables only, whose rows stay where they are. He corrects their names then. */
  private readonly isSmall: boolean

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
    this.isSmall = this.chance.happens(0.5)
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
    const typed = { value: this.next(), by, isSaved: by === 'coach' }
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
    const { form } = openForm.ready
    form.handleChange('Name', name)
    const desk: Desk = { name, openForm, unsaved: [] }
    if (this.isSmall) for (const row of [0, 1]) this.addExercise(desk, row)
    await this.work(desk)
  }

  private async reopen() {
    const { entries } = this.site
    if (this.app.offline.isOfflineMode || entries.length === 0) return
    const { id, rows } = this.chance.pick(entries)
    const name = rows[0]?.['Name'] ?? ''
    if (this.desks.some((desk) => desk.name === name)) return
    // By the time at which an older copy of hers is sent, nothing of a small row may be as it was. It counts as another one then.
    const isWaiting = this.app.queue.unsent.some((entry) => readEvent(entry).values['Name'] === name)
    if (this.isSmall && isWaiting) return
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

  private type({ name, openForm, unsaved }: Desk, place: string, path: string) {
    const typed = this.noteTyped(`${name}/${place}`, 'athlete')
    unsaved.push(typed)
    openForm.ready.form.handleChange(path, typed.value)
  }

  private addExercise(desk: Desk, row: number) {
    const name = `exercise ${this.next()}`
    desk.openForm.ready.form.handleChange(`${EXERCISE}[${row}]`, name)
    this.type(desk, `${name}/Weight`, `Weight[${row}]`)
  }

  /** She changes a thing or two, and saves. */
  private async edit(desk: Desk) {
    const { form } = desk.openForm.ready
    for (let changes = this.chance.between(1, 2); changes > 0; changes--) {
      const exercises = [form.valueAt(EXERCISE)].flat().map(String)
      const filled = exercises.flatMap((name, row) => (name ? [{ name: exerciseIn(name)[0], row }] : []))
      const what = this.chance.pick(
        this.isSmall ? ['minutes', 'weight'] : ['minutes', 'add', 'weight', 'weight', 'pause', 'pause', 'delete'],
      )
      if (what === 'minutes') this.type(desk, '/Minutes', 'Minutes')
      else if (what === 'add' || filled.length === 0) this.addExercise(desk, filled.length)
      else {
        const { name = '', row } = this.chance.pick(filled)
        if (what === 'weight') this.type(desk, `${name}/Weight`, `Weight[${row}]`)
        else if (what === 'pause') this.type(desk, `${name}/Pause`, `Pause[${row}]`)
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
    const exercises = Object.entries(rows).flatMap(([row, cells]) => {
      const [name] = exerciseIn(cells[EXERCISE])
      return name ? [{ row, name }] : []
    })
    const correct = (place: string, seen: string | null = '') => {
      const isNewest = this.typed.get(`${session}/${place}`)?.at(-1)?.value === numberIn(seen)
      return isNewest ? enter(place) : seen
    }
    const what = this.chance.pick(
      this.isSmall
        ? ['effort', 'minutes', 'name', 'name']
        : ['effort', 'minutes', 'add', 'reps', 'reps', 'weight', 'delete'],
    )
    const change = (before: typeof rows) => {
      if (what === 'effort') return withSums({ ...before, 0: { ...before[0], Effort: enter('/Effort') } })
      if (what === 'minutes') {
        return withSums({ ...before, 0: { ...before[0], Minutes: correct('/Minutes', before[0]?.['Minutes']) } })
      }
      if (what === 'add' || exercises.length === 0) {
        const [row, name] = [exercises.length, `exercise ${this.next()}`]
        return withSums({ ...before, [row]: { ...before[row], [EXERCISE]: name, Reps: enter(`${name}/Reps`) } })
      }
      const { row, name } = this.chance.pick(exercises)
      if (what === 'name') {
        return { ...before, [row]: { ...before[row], [EXERCISE]: `${name}, ${enter(`${name}/Name`)}` } }
      }
      if (what === 'weight') {
        const Weight = correct(`${name}/Weight`, before[row]?.['Weight'])
        return withSums({ ...before, [row]: { ...before[row], Weight } })
      }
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
        const [id, correction] = exerciseIn(exercise)
        note(`${id}/Name`, correction)
        note(`${id}/Reps`, Reps)
        note(`${id}/Weight`, Weight)
        note(`${id}/Pause`, Pause)
      }
    }
    for (const [place, typed] of this.typed) {
      const [, exercise = ''] = place.split('/')
      // What somebody has deleted may come back with what waits on her phone, and without what the other had entered.
      const deletedBy = this.deleted.get(exercise)
      const value = stored.get(place)
      if (deletedBy && (!value || typed.some(({ by }) => deletedBy.has(by)))) continue
      const lastSaved = typed.findLastIndex(({ isSaved }) => isSaved)
      // What she enters without having seen his correction may be newer or older.
      const lastCorrected = typed.findLastIndex(({ by }) => by === 'coach')
      const allowed = typed.slice(lastCorrected >= 0 ? lastCorrected : lastSaved).map((known) => known.value)
      if (lastSaved >= 0 && !allowed.includes(value ?? 0))
        faults.push(`${place} is ${value}, not ${allowed.join(' or ')}`)
    }
    return faults
  }
}
