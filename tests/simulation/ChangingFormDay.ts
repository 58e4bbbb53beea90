import { type Field, type FormerAnswer, type FormValues, isList, isUnreadColumn } from '@/forms/engine'
import { asText } from '@/forms/entry/values'
import { readEvent, readInto } from '@/offline'

import { ChangingForm, COMMENT, ITEM, log, LOG, NAME, type Person } from './ChangingForm'
import { InterruptedDays } from './InterruptedDays'
import type { OpenedForm } from './startApp'

const ATHLETE = 'maya.thornton'
const ACTIONS = 50
const SECOND = 1000
const MINUTE = 60 * SECOND

interface Typed {
  /** The higher, the newer. */
  number: number
  text: string
  /** She was told that it is saved, or staff have entered it at the site. */
  isSaved: boolean
}

/** An entry on her screen. */
interface Desk {
  name: string
  openForm: OpenedForm
  /** What she has typed since it was saved. */
  unsaved: Typed[]
}

/**
 * Days on which an athlete and staff fill in a form that their organisation changes under their hands. In the end, everything
 * has to be there that anybody has entered: under the name that its field had then, the one that it has now, or where she has
 * entered it again, since the app has told her that the form has no place for it.
 */
export class ChangingFormDay extends InterruptedDays<Desk> {
  private readonly changingForm = new ChangingForm(this.site, this.chance)
  /** By entry, item and field, the newest last. */
  private readonly typed = new Map<string, Typed[]>()
  private readonly misnamed: string[] = []
  private count = 0

  protected readonly actions = [
    ...Array.from({ length: 3 }, () => () => this.enter()),
    ...Array.from({ length: 6 }, () => () => this.goOn()),
    ...Array.from({ length: 3 }, () => () => this.reopen()),
    ...Array.from({ length: 4 }, () => () => this.enterAtSite()),
    ...Array.from({ length: 4 }, () => () => this.changeForm()),
    ...Array.from({ length: 3 }, () => () => this.toggleConnection()),
    () => this.changeLine(),
    () => this.planKill(),
    () => this.restart(),
    () => this.endSessions(),
    () => this.putAway(),
  ]

  constructor(seed: number) {
    super(seed, { forms: [log] })
  }

  /** Gives what was wrong in the end; nothing after good days. */
  async live() {
    await this.signIn()
    await this.waitFor(this.app.offlineForms.saveAllOfflineFormData([{ id: LOG }]))
    this.site.worsenLine(this.chance.happens(0.5))
    await this.act(ACTIONS)
    await this.finish()
    return this.findFaults()
  }

  protected async signIn() {
    if ((await this.waitFor(this.app.signIn(ATHLETE))) !== true) this.note('She is not let in')
    await this.pass(SECOND)
    // What she had to leave is there again.
    for (const { form, key } of this.app.findUnfinished()) {
      const openForm = form && (await this.waitFor(this.app.openForm({ ...form.params, unfinishedKey: key })))
      if (!openForm) continue
      const desk = this.sitDown(openForm)
      // She has gone on with it elsewhere, or has begun twice.
      const isOutdated = this.newestIn(desk.name) > Math.max(0, ...desk.unsaved.map(({ number }) => number))
      if (isOutdated || this.desks.some((other) => other !== desk && other.name === desk.name)) this.leave(desk)
      else this.note(`She finds ${desk.name} again`)
    }
  }

  private newestIn(entry: string) {
    const own = [...this.typed].filter(([place]) => place.startsWith(`${entry}/`) && !place.includes('/Staff'))
    return Math.max(0, ...own.flatMap(([, typed]) => typed.flatMap(({ isSaved, number }) => (isSaved ? number : []))))
  }

  private sitDown(openForm: OpenedForm) {
    const { all, initialValues } = openForm.ready.form
    // The rest came from the site.
    const changed = Object.entries(all).filter(([key, value]) => value !== initialValues[key])
    const held = shownIn(Object.fromEntries(changed))
    const unsaved = [...this.typed.values()].flat().filter(({ isSaved, text }) => !isSaved && held.includes(text))
    const desk: Desk = { name: asText(all[NAME]), openForm, unsaved }
    this.desks.push(desk)
    return desk
  }

  private async changeForm() {
    this.note(this.changingForm.change())
  }

  private noteTyped(place: string, by: Person) {
    this.count += 1
    const typed: Typed = { number: this.count, text: `(${this.count})`, isSaved: by === 'Staff' }
    this.note(`${by}: ${place} is ${typed.text}`)
    this.typed.set(place, [...(this.typed.get(place) ?? []), typed])
    return typed
  }

  private type({ name, openForm, unsaved }: Desk, { name: field, safeName }: Field, row?: number) {
    const { form } = openForm.ready
    const item = row === undefined ? '' : asText(form.valueAt(`${ITEM}[${row}]`))
    const typed = this.noteTyped(`${name}/${item}/${field}`, 'Athlete')
    unsaved.push(typed)
    form.handleChange(row === undefined ? safeName : `${safeName}[${row}]`, typed.text)
  }

  private async enter() {
    const openForm = await this.waitFor(this.app.openForm({ formId: LOG }))
    if (!openForm) return
    this.count += 1
    openForm.ready.form.handleChange(NAME, `log ${this.count}`)
    await this.edit(this.sitDown(openForm))
  }

  private async reopen() {
    const { offline, queue } = this.app
    const waiting = this.chance.happens(0.5) ? queue.unsent : []
    const requests = [
      ...waiting.map((entry) => ({ name: readEvent(entry).values[NAME], eventId: entry.id, isOfflineEntry: true })),
      ...(offline.isOfflineMode ? [] : this.site.entries).map(({ id, rows }) => ({
        name: rows[0]?.[NAME],
        eventId: Number(id),
        isOfflineEntry: false,
      })),
    ].filter(({ name }) => !this.desks.some((desk) => desk.name === name))
    if (requests.length === 0) return
    const { name: _, ...request } = this.chance.pick(requests)
    const openForm = await this.waitFor(this.app.openForm({ formId: LOG, ...request }))
    if (openForm) await this.edit(this.sitDown(openForm))
  }

  private async goOn() {
    if (this.desks.length === 0) {
      await this.enter()
      return
    }
    const desk = this.chance.pick(this.desks)
    await this.edit(desk)
    if (this.chance.happens(0.3)) this.leave(desk)
  }

  /** She fills in a thing or two of what her screen shows, and saves. */
  private async edit(desk: Desk) {
    for (let changes = this.chance.between(1, 2); changes > 0; changes--) {
      const { form, viewModel } = desk.openForm.ready
      const own = viewModel.selectedForm.formFields.filter(({ name }) => name.startsWith('Athlete'))
      const field = this.chance.pick(own)
      const { length } = itemsIn(desk)
      const row = field.isTable ? this.chance.between(0, length) : undefined
      if (row === length) form.handleChange(`${ITEM}[${row}]`, `item ${this.count + 1}`)
      this.type(desk, field, row)
    }
    await this.save(desk)
  }

  private async save(desk: Desk) {
    const { openForm } = desk
    this.enterAgain(desk)
    void openForm.saving?.save('saveAndContinue')
    for (let waited = 0; openForm.saving?.phase === 'saving' && waited < 2 * MINUTE; waited += 100) {
      await this.pass(100)
      const { outcome, phase } = openForm.saving
      if (phase !== null || !outcome) continue
      if (outcome.name === 'maybeSaved') {
        void openForm.saving.settleSimilar(outcome, this.isOnSite(outcome.similarIds, NAME, desk.name))
      } else if (outcome.name === 'invalid') {
        this.fillIn(desk, Object.keys(outcome.errors))
        void openForm.saving.save('saveAndContinue')
      } else if (outcome.name === 'told') {
        this.enterAgain(desk)
        void openForm.saving.save('saveAndContinue')
      }
    }
    const isSaved = openForm.saving?.phase === 'saved' && !this.device.isKilled
    if (isSaved) {
      this.checkNames(desk)
      for (const typed of desk.unsaved.splice(0)) typed.isSaved = true
    }
    this.note(`She saves ${desk.name}: ${isSaved ? 'saved' : 'not saved'}`)
    openForm.saving?.stopWaiting()
    await this.pass(3 * SECOND)
  }

  /** Under a former name, nobody would find it. */
  private checkNames({ name, openForm, unsaved }: Desk) {
    const { form, viewModel } = openForm.ready
    // Where the site can't tell that the form has changed, it can't be followed.
    if (!this.site.isReliable || viewModel.queueId !== null) return
    const names = new Set(this.site.fieldsOf(LOG).map((field) => field.name))
    const rows = Object.values(this.site.entries.find((entry) => entry.rows[0]?.[NAME] === name)?.rows ?? {})
    const found = rows.flatMap((cells) => Object.entries(cells).flatMap(([key, text]) => (names.has(key) ? text : [])))
    const held = shownIn(form.all)
    for (const { text } of unsaved) {
      if (held.includes(text) && !String(found).includes(text))
        this.misnamed.push(`${text} of ${name} is not in the form`)
    }
  }

  /** What the form has come to ask for. */
  private fillIn(desk: Desk, keys: readonly string[]) {
    const { form, viewModel } = desk.openForm.ready
    for (const field of viewModel.selectedForm.formFields.filter(({ safeName }) => keys.includes(safeName))) {
      const rows = field.isTable ? itemsIn(desk).keys() : [undefined]
      for (const row of rows) if (!form.valueAt(`${field.safeName}[${row}]`)) this.type(desk, field, row)
    }
  }

  /** The form tells her what it has no place for. */
  private enterAgain({ name, openForm }: Desk) {
    const { form, viewModel } = openForm.ready
    const queued = this.app.queue.find(viewModel.queueId ?? -1)
    const waiting = queued?.data ? readInto(viewModel.selectedForm, queued).formerAnswers : []
    const comment = asText(form.valueAt(COMMENT))
    const texts = [...waiting, ...viewModel.formerAnswers].flatMap(textsOf).filter((text) => !comment.includes(text))
    if (texts.length === 0) return
    this.note(`${name} has no place for ${texts.join(' ')}`)
    form.handleChange(COMMENT, [comment, ...texts].join(' '))
  }

  private async enterAtSite() {
    // Whoever reads an entry and saves it in the same moment can't know of what comes between.
    const { entries, isQuiet } = this.site
    if (!isQuiet || entries.length === 0) return
    const { id, rows } = this.chance.pick(entries)
    const { name, multipleRecords } = this.chance.pick(this.changingForm.fieldsOf('Staff'))
    const items = Object.entries(rows).filter(([, cells]) => cells[ITEM])
    if (multipleRecords && items.length === 0) return
    const [row, cells] = multipleRecords ? this.chance.pick(items) : ['0', null]
    const { text } = this.noteTyped(`${rows[0]?.[NAME]}/${cells?.[ITEM] ?? ''}/${name}`, 'Staff')
    this.site.change(Number(id), () => ({ rows: { ...rows, [row]: { ...rows[Number(row)], [name]: text } } }))
  }

  /** Nothing is in the way any more. */
  private async finish() {
    this.note('The end')
    this.site.worsenLine(false)
    this.site.connect()
    await this.pass(10 * MINUTE)
    await this.restart()
    for (const desk of this.desks) await this.save(desk)
    await this.pass(10 * MINUTE)
    const { queue } = this.app
    // Several entries may look alike, and one that is settled may turn out to have no place for something.
    for (let turn = 0; queue.heldBack.length > 0 && turn < ACTIONS; turn++) {
      const { id, error, similarIds, ...entry } = this.chance.pick(queue.heldBack)
      const name = asText(readEvent(entry).values[NAME])
      this.note(`${name} waits for her: ${error}`)
      if (error === 'maybeSaved') queue.settleSimilar(id, this.isOnSite(similarIds, NAME, name))
      else {
        const openForm = await this.waitFor(this.app.openForm({ formId: LOG, eventId: id, isOfflineEntry: true }))
        if (openForm) await this.save(this.sitDown(openForm))
      }
      await this.pass(MINUTE)
    }
    await this.pass(10 * MINUTE)
    this.diary.push(...queue.unsent.map(({ error }) => `Still waits: ${error}`))
    this.endApp()
  }

  private findFaults() {
    const { entries } = this.site
    const names = entries.map(({ rows }) => rows[0]?.[NAME])
    return [
      ...names.filter((name, index) => names.indexOf(name) < index).map((name) => `${name} is there twice`),
      ...this.misnamed,
      ...[...this.typed].flatMap(([place, typed]) => {
        const [name, item = ''] = place.split('/')
        const lastSaved = typed.findLastIndex(({ isSaved }) => isSaved)
        if (lastSaved < 0) return []
        const rows = Object.values(entries.find((entry) => entry.rows[0]?.[NAME] === name)?.rows ?? {})
        const own = rows.filter((cells, row) => (item ? cells[ITEM] === item : row === 0))
        const stored = [...own.flatMap((cells) => Object.values(cells)), rows[0]?.[COMMENT]].join(' ')
        const allowed = typed.slice(lastSaved).map(({ text }) => text)
        return allowed.some((text) => stored.includes(text)) ? [] : `${place} isn't ${allowed.join(' or ')}`
      }),
    ]
  }
}

/** Without what goes along under former names. */
const shownIn = (values: Partial<FormValues>) =>
  JSON.stringify(Object.entries(values).filter(([key]) => !isUnreadColumn(key)))

const itemsIn = ({ openForm: { ready } }: Desk) =>
  [ready.form.valueAt(ITEM)].flat().flatMap((item) => (item ? asText(item) : []))

const textsOf = ({ value }: FormerAnswer) => (isList(value) ? value : [value]).flatMap((text) => asText(text) || [])
