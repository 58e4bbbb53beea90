/*
 * Plays days of a physio whose app is interrupted, beside a colleague who works at the site, and
 * checks that injuries, treatments and summaries agree in the end. Open injuries are kept as
 * desks; treatments are opened above them and hand their saved values back to the injury's form.
 * Every treatment is noted with the injury it was meant for, and whether it counts as saved.
 * `lookAround` watches the summaries on the site, `finish` settles what is open and saves each
 * injury again, and `findFaults` compares the notes with the entries.
 */
import { EmbeddedEvents } from '@/forms/embedded/events/EmbeddedEvents'
import type { FormValues } from '@/forms/engine'
import { asText } from '@/forms/entry/values'
import { readEvent } from '@/offline'

import {
  ALL_METHODS,
  INJURY,
  injuryForms,
  injuryRunner,
  METHOD,
  methodsIn,
  NAME,
  NOTE,
  TREATMENT,
  TREATMENTS,
} from './injuries'
import { InterruptedDays } from './InterruptedDays'
import type { OpenedForm } from './startApp'

const PHYSIO = 'martin.osei'
const ACTIONS = 40
const SECOND = 1000
const MINUTE = 60 * SECOND

/**
 * Injury and method are the texts typed into the forms, not ids: an entry may have no id of the
 * site yet, while the text can be found everywhere.
 */
interface Treatment {
  injury: string
  method: string
  /** The physio was told so, or a colleague has added it at the site. */
  isSaved: boolean
}

/** An injury on the screen. */
interface Desk {
  name: string
  openForm: OpenedForm
}

type Opening = Parameters<InjuryDay['app']['openForm']>[0]

/**
 * Days of a physio who treats injuries, while a colleague does the same at the site. Each treatment has to belong to its
 * injury in the end, which sums up all of them.
 */
export class InjuryDay extends InterruptedDays<Desk> {
  private readonly treatments: Treatment[] = []
  /** What each injury has summed up so far. */
  private readonly summedUp = new Map<string, Set<string>>()
  /**
   * A set, because the same loss is seen again at each later look but should be reported once.
   */
  private readonly leftOut = new Set<string>()
  /**
   * Shared by injuries, methods and notes. The texts are unique but have gaps: after `injury 1`
   * may come `method 2` and `note 3`.
   */
  private count = 0

  /**
   * An action comes up as often as it stands here: `treat` has 5 of 25 places, so about every
   * fifth action is one.
   */
  protected readonly actions = [
    ...Array.from({ length: 2 }, () => () => this.enter()),
    ...Array.from({ length: 5 }, () => () => this.treat()),
    ...Array.from({ length: 4 }, () => () => this.goOn()),
    ...Array.from({ length: 3 }, () => () => this.reopen()),
    ...Array.from({ length: 3 }, () => () => this.treatAtSite()),
    ...Array.from({ length: 3 }, () => () => this.toggleConnection()),
    () => this.changeLine(),
    () => this.planKill(),
    () => this.restart(),
    () => this.endSessions(),
    () => this.putAway(),
  ]

  constructor(seed: number) {
    super(seed, { forms: injuryForms })
  }

  /** Gives what was wrong in the end; nothing after good days. */
  async live() {
    await this.signIn()
    // Both forms are stored for offline use before the line gets worse, as later actions open them
    // without a connection.
    await this.waitFor(this.app.offlineForms.saveAllOfflineFormData([{ id: INJURY }, { id: TREATMENT }]))
    this.site.worsenLine(this.chance.happens(0.7))
    await this.act(ACTIONS)
    await this.finish()
    return this.findFaults()
  }

  protected override startApp() {
    return super.startApp(injuryRunner)
  }

  /**
   * Also takes up what was left unfinished, so that desks come back after an interruption. A
   * refused sign-in is only noted.
   */
  protected async signIn() {
    if ((await this.waitFor(this.app.signIn(PHYSIO))) !== true) this.note('The physio is not let in')
    await this.pass(SECOND)
    const left = this.app.findUnfinished()
    // Whoever goes on with a treatment comes to its injury.
    const linking = new Set(left.map(({ form }) => form?.linkedBy?.unfinishedKey))
    for (const { form, key } of left) {
      // An injury some unfinished treatment links to isn't opened by itself. With injury A and
      // treatment B above it, A is passed over here and opened as the holder of B.
      if (!form || linking.has(key)) continue
      const { linkedBy, params } = form
      const own = { ...params, unfinishedKey: key }
      const holder = linkedBy ? { ...linkedBy.form, unfinishedKey: linkedBy.unfinishedKey } : own
      // Two unfinished treatments can hang on one injury. The second finds the desk opened for the
      // first, instead of opening the injury twice.
      const open = this.desks.find(({ openForm }) => openForm.unfinishedKey === holder.unfinishedKey)
      const desk = open ?? (await this.sitDown(holder))
      if (desk && linkedBy) await this.addTreatment(desk, own)
    }
  }

  /**
   * Gives undefined, and adds no desk, if the form can't be opened. A new injury has no name yet,
   * so `enter` sets it on both the desk and the form.
   */
  private async sitDown(opening: Opening) {
    const openForm = await this.waitFor(this.app.openForm(opening))
    if (!openForm) return undefined
    const desk: Desk = { name: asText(openForm.ready.form.valueAt(NAME)), openForm }
    this.desks.push(desk)
    return desk
  }

  private async enter() {
    const desk = await this.sitDown({ formId: INJURY })
    if (!desk) return
    this.count += 1
    desk.name = `injury ${this.count}`
    desk.openForm.ready.form.handleChange(NAME, desk.name)
    // In half of the cases the treatment is added while the injury itself hasn't been saved.
    if (this.chance.happens(0.5)) await this.addTreatment(desk)
    else await this.save(desk)
  }

  private async reopen() {
    const { offline, queue } = this.app
    const waiting = queue.unsent.map((entry) => ({
      name: readEvent(entry).values[NAME],
      opening: { formId: INJURY, eventId: entry.id, isOfflineEntry: true },
    }))
    const stored = this.site.entries.map(({ id, rows }) => ({
      name: rows[0]?.[NAME],
      opening: { formId: INJURY, eventId: Number(id), isOfflineEntry: false },
    }))
    // Offline, only entries waiting in the queue can be opened. Those without an injury's name
    // drop out, and so do injuries on a desk already, which would otherwise be edited in two forms
    // at once.
    const injuries = [...waiting, ...(offline.isOfflineMode ? [] : stored)].filter(
      ({ name }) => name && !this.desks.some((desk) => desk.name === name),
    )
    if (injuries.length > 0) await this.sitDown(this.chance.pick(injuries).opening)
  }

  private async treat() {
    if (this.desks.length === 0) await this.enter()
    else await this.addTreatment(this.chance.pick(this.desks))
  }

  private async goOn() {
    if (this.desks.length === 0) return
    const desk = this.chance.pick(this.desks)
    const isSaved = await this.save(desk)
    // A desk is left only once the injury is saved; otherwise it stays for another try.
    if (isSaved && this.chance.happens(0.5)) this.leave(desk)
  }

  /** On a form of its own, above that of the injury. `begun` is what the physio goes on with. */
  private async addTreatment({ name, openForm: injury }: Desk, begun?: Opening) {
    const { viewModel } = injury.ready
    const field = viewModel.selectedForm.formFields.find((one) => one.name === TREATMENTS)
    if (!field) return
    const { userId } = viewModel
    // The order of the properties matters: `begun` may replace form and offline state, but user,
    // link and callback come after it and are those of this desk.
    const openForm = await this.waitFor(
      this.app.openForm({
        formId: TREATMENT,
        isOfflineEntry: this.app.offline.isOfflineMode || viewModel.queueId !== null,
        ...begun,
        userId,
        clickedThroughFrom: 'embeddedEvent',
        linkedBy: injury.linkFrom(field),
        triggerSubmit(id: number | undefined, values: FormValues) {
          const events = new EmbeddedEvents(field, injury.ready)
          // Without an id there is nothing to link. Otherwise the injury's form takes the
          // treatment in, and has to be saved itself to bring it to the site.
          if (id !== undefined) events.takeSaved({ id, values }, { userId, enteredByName: PHYSIO })
        },
      }),
    )
    if (!openForm) return
    const { form } = openForm.ready
    // A form that is gone on with may hold its method already, say `method 7`, and is then matched
    // to the earlier note. An empty one gets a new note.
    const known = this.treatments.find(({ method }) => method === form.valueAt(METHOD))
    const treatment = known ?? this.noteTreatment(name)
    form.handleChange(METHOD, treatment.method)
    // Some type for a while.
    await this.pass(this.chance.pick([0, 2 * SECOND]))
    treatment.isSaved = await this.press(openForm, METHOD, treatment.method)
    this.note(`${treatment.method} is added to ${name}: ${treatment.isSaved ? 'saved' : 'not saved'}`)
    openForm.leave(treatment.isSaved)
  }

  private noteTreatment(injury: string, isSaved = false) {
    this.count += 1
    const treatment: Treatment = { injury, method: `method ${this.count}`, isSaved }
    this.treatments.push(treatment)
    return treatment
  }

  private async save({ name, openForm }: Desk) {
    this.count += 1
    // A new text each time, so that the form has a change to save.
    openForm.ready.form.handleChange(NOTE, `note ${this.count}`)
    const isSaved = await this.press(openForm, NAME, name)
    this.note(`${name} is ${isSaved ? '' : 'not '}saved`)
    return isSaved
  }

  /** Tells whether the physio was told that it is saved, now or after having gone back to the form. */
  private async press(openForm: OpenedForm, key: string, own: string) {
    const { saving } = openForm
    if (!saving) return false
    // Not awaited: the loop below has to move time on while the save runs.
    void saving.save('saveAndContinue')
    // Measured in steps of 100 ms. After 15 seconds the physio stops waiting; two minutes are
    // never reached inside the loop, whose last step is at 119,900, so that physio waits to the
    // end.
    const patience = this.chance.pick([15 * SECOND, 2 * MINUTE])
    let isSaved = false
    for (let waited = 0; !isSaved && waited < 2 * MINUTE; waited += 100) {
      if (waited === patience) saving.stopWaiting()
      await this.pass(100)
      const { outcome, phase } = saving
      // A tick on a phone whose app has been killed was seen by nobody and doesn't count.
      isSaved = phase === 'saved' && !this.device.isKilled
      if (phase !== null || !outcome) continue
      // Any other outcome is final for this attempt. For `maybeSaved` the physio looks at the site
      // whether the entry is there, answers, and the loop goes on waiting.
      if (outcome.name !== 'maybeSaved') break
      void saving.settleSimilar(outcome, this.isOnSite(outcome.similarIds, key, own))
    }
    // Some put the phone away as soon as they see the green tick.
    if (!isSaved || this.chance.happens(0.5)) await this.pass(3 * SECOND)
    return isSaved
  }

  /** Nobody takes a treatment back, so a summary only grows: what can't be had here stays in it. */
  protected override lookAround() {
    for (const { formId, rows } of this.site.entries) {
      const { [NAME]: name, [ALL_METHODS]: summary } = rows[0] ?? {}
      if (Number(formId) !== INJURY || !name) continue
      const known = this.summedUp.get(name) ?? new Set()
      const methods = methodsIn(summary)
      for (const method of known) if (!methods.includes(method)) this.leftOut.add(`${name} has left out ${method}`)
      // Joins old and new instead of replacing. If `method 2` and `method 5` were seen and only
      // `method 5` is left, `method 2` is reported as left out and still remembered.
      this.summedUp.set(name, new Set([...known, ...methods]))
    }
  }

  private async treatAtSite() {
    // Whoever reads an entry and saves it in the same moment can't know of what comes between.
    const { entries, isQuiet } = this.site
    const injuries = entries.filter(({ formId }) => Number(formId) === INJURY)
    if (!isQuiet || injuries.length === 0) return
    const injury = this.chance.pick(injuries)
    // Noted as saved from the start, since the colleague's entry is put on the site directly.
    const { method } = this.noteTreatment(injury.rows[0]?.[NAME] ?? '', true)
    this.site.addLinked(injury, TREATMENT, { [METHOD]: method })
    // Follows the new link without an await in between, so no step of the app sees one without the
    // other. The other rows and fields are kept, and the summary gets one more line.
    this.site.change(Number(injury.id), ({ rows }) => {
      const summary = [...methodsIn(rows[0]?.[ALL_METHODS]), method].join('\n')
      return { rows: { ...rows, 0: { ...rows[0], [ALL_METHODS]: summary } } }
    })
    this.note(`A colleague adds ${method} to ${injury.rows[0]?.[NAME]}`)
  }

  /** Nothing is in the way any more, and each injury is looked through once. */
  private async finish() {
    this.note('The end')
    this.site.worsenLine(false)
    this.site.connect()
    // Time for the queue to send what it holds before the app is started again.
    await this.pass(10 * MINUTE)
    await this.restart()
    for (const desk of this.desks) await this.save(desk)
    await this.pass(10 * MINUTE)
    const { queue } = this.app
    const findQuestion = () => queue.heldBack.find(({ error }) => error === 'maybeSaved')
    // Searches anew after each answer, as settling one entry changes the queue. It goes on until
    // none is held back with this question.
    for (let entry = findQuestion(); entry; entry = findQuestion()) {
      const { values } = readEvent(entry)
      const key = entry.formId === INJURY ? NAME : METHOD
      queue.settleSimilar(entry.id, this.isOnSite(entry.similarIds, key, values[key]))
      await this.pass(MINUTE)
    }
    // What can't be sent even now is written to the diary with its error, which helps to explain a
    // missing entry.
    this.diary.push(...queue.unsent.map(({ error }) => `Still waits: ${error}`))
    await this.restart()
    // Opened from the site and saved once more, so the comparison sees summaries made after all
    // links were there.
    for (const { id, formId } of this.site.entries) {
      if (Number(formId) !== INJURY) continue
      const desk = await this.sitDown({ formId: INJURY, eventId: Number(id), isOfflineEntry: false })
      if (desk) await this.save(desk)
    }
    this.endApp()
  }

  private findFaults() {
    const textsOf = (formId: number, name: string) =>
      this.site.entries.flatMap((entry) => (Number(entry.formId) === formId ? (entry.rows[0]?.[name] ?? '') : []))
    const texts = [...textsOf(INJURY, NAME), ...textsOf(TREATMENT, METHOD)]
    // Names and methods are given out once, so a text found a second time means an entry was sent
    // twice. Three of them give two faults.
    const faults = texts.filter((text, index) => texts.indexOf(text) < index).map((text) => `${text} is there twice`)
    faults.push(...this.leftOut)
    for (const { id, formId, rows } of this.site.entries) {
      if (Number(formId) !== INJURY) continue
      const { [NAME]: name, [ALL_METHODS]: summary } = rows[0] ?? {}
      const linked = this.site.linkedBy(Number(id)).map((entry) => entry.rows[0]?.[METHOD] ?? '')
      for (const { injury, isSaved, method } of this.treatments) {
        // Only treatments reported as saved have to be there. One whose save was left uncertain
        // may be on the site or not.
        if (injury === name && isSaved && !linked.includes(method)) faults.push(`${method} doesn't belong to ${name}`)
      }
      // Sorted, because only the content counts: a summary of `method 3` and `method 1` equals
      // links to `method 1` and `method 3`. A method listed twice on one side still makes a
      // difference.
      const [summedUp, all] = [methodsIn(summary), linked].map((methods) => String(methods.toSorted()))
      if (summedUp !== all) faults.push(`${name} sums up ${summedUp}, and links ${all}`)
    }
    return faults
  }
}
