import { FileMissing, getFileInfo, readFilePairs } from '@/files'
import type { SimilarIds } from '@/forms/engine'
import { asText } from '@/forms/entry/values'
import { readEvent } from '@/offline'
import { changeAppState } from '@/platform/lifecycle/double'
import { storedFiles } from '@/platform/transfer/double'
import type { OfflineQueueEntry } from '@/storage'

import { Office } from './Office'
import { PICKED } from './SimulatedDevice'
import { SimulatedPhone } from './SimulatedPhone'
import { DIARY, FILE_FIELDS, LOAD } from './SimulatedSite'
import type { OpenedForm } from './startApp'
import { TypedEntry } from './TypedEntry'

declare const travelTo: (timeZone: string) => void

const PEOPLE = ['maya.thornton', 'martin.osei', 'lena.hoffmann']
const PHONES = ['one', 'other'] as const
const COACH = 'martin.osei'
const SQUAD = [11, 12]
const ACTIONS = 60
const ZONES = ['Europe/Vienna', 'Asia/Tokyo', 'America/Los_Angeles'] as const

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE

/** For how long a phone lies in a pocket: a talk, a training, a night, a weekend. */
const BREAKS = [15 * MINUTE, 2 * HOUR, 14 * HOUR, 62 * HOUR]

interface Desk {
  entry: TypedEntry
  openForm: OpenedForm
  /** The names that they should see in each of its file fields. */
  readonly files: Record<FileField, readonly string[]>
}

type FileField = (typeof FILE_FIELDS)[number]

/** Two entries that say the same. */
interface EqualPair {
  text: string
  /** How many of them people were told are saved. */
  saved: number
}

const isWaiting = ({ synced }: OfflineQueueEntry) => !synced

/** Of a group's entry all have the same note. */
function noteIn({ Note: note }: Readonly<Record<string, unknown>>) {
  const text: unknown = Array.isArray(note) ? note[0] : note
  return typeof text === 'string' ? text : ''
}

/** As the form holds it: a list in a group's entry. */
function valuesFor<Value>({ athletes }: TypedEntry, valueOf: (athlete: number) => Value) {
  const [first = 0, ...others] = athletes
  return others.length > 0 ? athletes.map(valueOf) : valueOf(first)
}

/** Of a group's athletes all have the same files. */
const cellsOf = (field: string, { athletes }: TypedEntry) =>
  athletes.length > 1 ? athletes.map((_, index) => `${field}[${index}]`) : [field]

const pairsAt = ({ ready }: OpenedForm, path: string) => readFilePairs(asText(ready.form.valueAt(path)))

const shownIn = (field: string, { entry, openForm }: Pick<Desk, 'entry' | 'openForm'>) =>
  pairsAt(openForm, cellsOf(field, entry)[0] ?? '').map((pair) => getFileInfo(pair).fileFullName)

const noteOf = ({ data }: Pick<OfflineQueueEntry, 'data'>) => noteIn(readEvent({ data }).values)

/**
 * One day of people who share two phones, with a bad line to the site, where others change their entries and forms.
 * Whatever happens follows from the seed.
 */
export class SimulatedDay extends SimulatedPhone {
  private readonly entries: TypedEntry[] = []
  private readonly pairs: EqualPair[] = []
  private readonly office = new Office(this.site, this.chance, (text) => this.note(text))
  private readonly withdrawnForms = new Set<number>()
  /** What people had picked, and the phone had no more. */
  private readonly lostFiles = new Set<string>()
  private readonly strayCopies: string[] = []
  private fileCount = 0
  /** What the queues still hold in the evening. */
  private readonly leftovers: OfflineQueueEntry[] = []
  private person = ''
  private phone: (typeof PHONES)[number] = 'one'
  private desks: Desk[] = []
  /** What people had typed and not saved when they had to leave it, with the id of its form. */
  private readonly left = new Map<string, number>()

  /** Each as often as it stands in the list. */
  private readonly actions = [
    ...Array.from({ length: 4 }, () => () => this.enter()),
    ...Array.from({ length: 4 }, () => () => this.goOn()),
    ...Array.from({ length: 4 }, () => () => this.toggleConnection()),
    ...Array.from({ length: 2 }, () => () => this.editWaiting()),
    ...Array.from({ length: 2 }, () => () => this.editStored()),
    () => this.enterEqualPair(),
    () => this.takeOtherPhone(),
    ...Array.from({ length: 2 }, () => () => this.interfere()),
    () => this.changeLine(),
    () => this.planKill(),
    () => this.fillUp(),
    () => this.restart(),
    () => this.switchAccount(),
    () => this.endSessions(),
    () => this.changeForm(),
    () => this.fly(),
    ...Array.from({ length: 2 }, () => () => this.putAway()),
  ]

  /** Gives what was wrong in the evening, when everybody had a connection again; nothing on a good day. */
  async live() {
    travelTo(ZONES[0])
    for (const _ of PHONES) {
      for (const name of PEOPLE) {
        await this.signIn(name)
        await this.waitFor(this.app.offlineForms.saveAllOfflineFormData([{ id: DIARY }, { id: LOAD }]))
      }
      await this.takeOtherPhone()
    }
    this.site.worsenLine(true)
    for (let count = 0; count < ACTIONS; count++) {
      await this.chance.pick(this.actions)()
      if (this.device.isKilled) await this.restart()
      else await this.pass(this.chance.pick([0, SECOND, 3 * SECOND, 10 * SECOND, MINUTE]))
    }
    await this.spendEvening()
    return this.findFaults()
  }

  private async signIn(name: string) {
    const isIn = (await this.waitFor(this.app.signIn(name))) === true
    const how = this.app.offline.isOnline ? '' : ' without a connection'
    this.note(`${name} ${isIn ? 'signs in' : 'is not let in'}${how}`)
    // Whoever was at work goes on when nobody else is let in. Otherwise the app leaves only their own forms open.
    if (isIn) this.person = name
    else if (!this.app.auth.isSignedIn) this.person = ''
    if (this.person) this.closeForms((desk) => desk.entry.owner !== this.person, { isDiscarded: false })
    await this.pass(SECOND)
    if (isIn && this.desks.length === 0) await this.openUnfinished()
  }

  /** What somebody had to leave is there again, with the newest text that they had typed. */
  private async openUnfinished() {
    for (const { form, key } of this.app.findUnfinished()) {
      const openForm = form && (await this.waitFor(this.app.openForm({ ...form.params, unfinishedKey: key })))
      if (!openForm) continue
      const text = noteIn(openForm.ready.form.all)
      const entry = this.findEntry(text)
      this.note(`${this.person} finds "${text}" again`)
      this.left.delete(text)
      // They may have gone on with it elsewhere, when it could not be opened, or have it before them already.
      const isNewest = entry?.texts.at(-1)?.text === text
      if (isNewest && !this.desks.some((desk) => desk.entry === entry)) this.sitDown({ entry, openForm })
      else openForm.leave(true)
    }
  }

  private async enter() {
    if (!this.person) {
      await this.signIn(this.chance.pick(PEOPLE))
      return
    }
    const isGroup = this.person === COACH && this.chance.happens(0.3)
    const formId = this.chance.pick([DIARY, DIARY, LOAD])
    const openForm = await this.waitFor(this.app.openForm({ formId, ...(isGroup && { userIds: SQUAD }) }))
    if (!openForm) return
    const name = `entry ${this.entries.length + 1}`
    const start = openForm.viewModel?.openedEvent.startTime ?? new Date()
    const athletes = isGroup ? SQUAD : [openForm.viewModel?.userId ?? 0]
    const entry = new TypedEntry({ name, owner: this.person, phone: this.phone, formId, athletes, start })
    const goals = valuesFor(entry, () => entry.goal.getTime())
    openForm.ready.form.handleChange('Goal', goals)
    this.entries.push(entry)
    await this.work({ entry, openForm })
  }

  private async goOn() {
    if (this.desks.length > 0) await this.save(this.chance.pick(this.desks))
  }

  private async editWaiting() {
    const { offline, queue } = this.app
    const waiting = queue.getEntriesToSync().filter(({ isGroupEntry }) => !isGroupEntry)
    if (offline.isOnline || waiting.length === 0) return
    const queued = this.chance.pick(waiting)
    await this.reopen(noteOf(queued), { eventId: queued.id, isOfflineEntry: true })
  }

  private async editStored() {
    const own = this.site.notes.filter(({ text }) => this.findEntry(text)?.owner === this.person)
    if (this.app.offline.isOfflineMode || own.length === 0) return
    const { id, text } = this.chance.pick(own)
    await this.reopen(text, { eventId: id, isOfflineEntry: false })
  }

  /**
   * Nobody goes on with an entry in two places at once, nor while the other phone may have more of it, nor with one of a
   * group's entries.
   */
  private async reopen(text: string, request: { eventId: number; isOfflineEntry: boolean }) {
    const entry = this.findEntry(text)
    if (!entry || entry.athletes.length > 1 || this.desks.some((desk) => desk.entry === entry)) return
    if (entry.phone !== this.phone && entry.texts.at(-1)?.text !== text) return
    entry.phone = this.phone
    const openForm = await this.waitFor(this.app.openForm({ formId: entry.formId, ...request }))
    if (!openForm) return
    const shown = String(FILE_FIELDS.flatMap((field) => shownIn(field, { entry, openForm })))
    // What the site has may wait here with a newer text.
    const opened = noteIn(openForm.ready.form.all)
    const saved = String(entry.filesWith(opened) ?? shown)
    if (shown !== saved) this.lostFiles.add(`"${opened}" opens with "${shown}", not "${saved}"`)
    entry.goOnWith(opened)
    this.left.delete(opened)
    await this.work({ entry, openForm })
  }

  private sitDown(opened: Pick<Desk, 'entry' | 'openForm'>) {
    const desk: Desk = { ...opened, files: { Photo: shownIn('Photo', opened), Letters: shownIn('Letters', opened) } }
    this.desks.push(desk)
    return desk
  }

  private async work(opened: Pick<Desk, 'entry' | 'openForm'>) {
    const desk = this.sitDown(opened)
    await this.save(desk)
    if (!this.chance.happens(0.4)) return
    this.closeForms((other) => other === desk)
  }

  private noteLeft({ entry, openForm: { ready } }: Desk) {
    if (ready.form.dirty && !entry.texts.at(-1)?.isSaved) this.left.set(noteIn(ready.form.all), entry.formId)
  }

  private closeForms(isLeft: (desk: Desk) => boolean, { isDiscarded } = { isDiscarded: true }) {
    if (!isDiscarded) this.desks.filter(isLeft).forEach((desk) => this.noteLeft(desk))
    for (const desk of this.desks) if (isLeft(desk)) desk.openForm.leave(isDiscarded)
    this.desks = this.desks.filter((desk) => !isLeft(desk))
  }

  /** One more, another one, or none any more. Some change their mind while it is being sent. */
  private async changeFiles(desk: Desk) {
    const field = this.chance.pick(FILE_FIELDS)
    const [first = ''] = cellsOf(field, desk.entry)
    const isFull = field === 'Photo' && pairsAt(desk.openForm, first).length > 0
    if (isFull || this.chance.happens(0.2)) this.removeFile(desk, field)
    if (this.chance.happens(0.2)) return
    this.addFile(desk, field)
    if (!this.chance.happens(0.3)) return
    await this.pass(this.chance.between(1, 5000))
    this.removeFile(desk, field)
    this.addFile(desk, field)
  }

  private addFile({ entry, files, openForm }: Desk, field: FileField) {
    this.fileCount += 1
    const name = `file ${this.fileCount}.jpg`
    files[field] = [...files[field], name]
    for (const path of cellsOf(field, entry)) this.attach(openForm, path, name)
  }

  /** In the place of `former`, or behind the others. */
  private attach(openForm: OpenedForm, path: string, name: string, former?: string) {
    const source = `${PICKED}/${path}/${name}`
    storedFiles.set(source, name)
    openForm.ready.files.attach([{ name, path: source, type: 'image/jpeg' }], ([added = '']) => {
      const held = pairsAt(openForm, path)
      const next = former ? held.map((pair) => (pair === former ? added : pair)) : [...held, added]
      openForm.ready.form.handleChange(path, next.join('|'))
    })
  }

  /** Whoever is told that some files didn't arrive tries again. What can't be sent any more they pick once more. */
  private sendAgain(openForm: OpenedForm) {
    const { files, form } = openForm.ready
    for (const { canRetry, failure, fileName, uploadId } of files.failed) {
      if (failure instanceof FileMissing) this.lostFiles.add(failure.message)
      if (canRetry) continue
      const paths = FILE_FIELDS.flatMap((field) => [field, ...SQUAD.map((_, index) => `${field}[${index}]`)])
      const path = paths.find((cell) => asText(form.valueAt(cell)).includes(uploadId))
      if (path) this.attach(openForm, path, fileName, uploadId)
    }
  }

  private removeFile({ entry, files, openForm }: Desk, field: FileField) {
    files[field] = files[field].slice(0, -1)
    for (const path of cellsOf(field, entry)) {
      openForm.ready.form.handleChange(path, pairsAt(openForm, path).slice(0, -1).join('|'))
    }
  }

  private async save(desk: Desk) {
    const { entry, openForm } = desk
    const { ready, saving } = openForm
    if (!saving) return
    if (openForm.viewModel?.isReadOnly) {
      this.discardLocked(desk)
      return
    }
    // Without them the form would have nothing to save.
    const minutes = valuesFor(entry, (athlete) => entry.minutesOf(entry.texts.length + 1, athlete))
    ready.form.handleChange('Minutes', minutes)
    if (!saving.isPossible) return
    if (this.chance.happens(0.4)) await this.changeFiles(desk)
    for (const field of FILE_FIELDS) {
      const [shown, held] = [shownIn(field, desk), desk.files[field]].map(String)
      if (shown !== held) this.lostFiles.add(`${entry.name} shows "${shown}", not "${held}"`)
    }
    const typed = entry.type(FILE_FIELDS.flatMap((field) => desk.files[field]))
    const notes = valuesFor(entry, () => typed.text)
    ready.form.handleChange('Note', notes)
    typed.isSaved = await this.press(openForm, entry.isIn)
    this.note(`${entry.owner} saves "${typed.text}": ${typed.isSaved ? 'saved' : 'not saved'}`)
    const how = openForm.saving?.outcome?.name
    // In the second case, those of the other athletes are saved.
    const isLocked = how === 'locked' || (how === 'partlySaved' && this.office.hasLocked(entry.isIn))
    if (openForm.viewModel?.isReadOnly || isLocked) this.discardLocked(desk)
  }

  private discardLocked(desk: Desk) {
    this.note(`${desk.entry.name} is locked, and can only be discarded`)
    this.closeForms((other) => other === desk)
  }

  /** Saves what is open. Tells whether people are told that it is saved. */
  private async press(openForm: OpenedForm, isOwn: (text: string) => boolean) {
    const { saving } = openForm
    if (!saving) return false
    void saving.save('saveAndContinue')
    const patience = this.chance.pick([20 * SECOND, 2 * MINUTE])
    for (let waited = 0; saving.phase === 'saving' && waited < patience; waited += 100) {
      await this.pass(100)
      const { outcome, phase } = saving
      if (phase !== null) continue
      if (outcome?.name === 'maybeSaved') {
        void saving.settleSimilar(outcome, this.isOnSite(outcome.similarIds, isOwn))
      } else if (outcome?.name === 'filesMissing') {
        this.sendAgain(openForm)
        void saving.save(outcome.option)
      } else if (outcome?.name === 'gone') void saving.saveAsNew(outcome)
    }
    const isSaved = saving.phase === 'saved' && !this.device.isKilled
    saving.stopWaiting()
    await this.pass(3 * SECOND)
    return isSaved
  }

  /** The second one is no second try of the first. */
  private async enterEqualPair() {
    if (!this.person) return
    const pair: EqualPair = { text: `pair ${this.pairs.length + 1}`, saved: 0 }
    this.pairs.push(pair)
    for (const _ of ['one', 'other']) {
      const openForm = await this.waitFor(this.app.openForm({ formId: DIARY }))
      if (!openForm) continue
      openForm.ready.form.handleChange('Note', pair.text)
      if (await this.press(openForm, (text) => text === pair.text)) pair.saved += 1
      openForm.leave(true)
      if (this.chance.happens(0.5)) await this.toggleConnection()
    }
    this.note(`${this.person} saves "${pair.text}" twice: ${pair.saved} saved`)
  }

  /** Staff change something at the site, mostly while somebody has the same entry open. */
  private async interfere() {
    // Whoever reads an entry and saves it in the same moment can't know of what comes between.
    const { isQuiet, notes } = this.site
    if (!isQuiet || notes.length === 0) return
    const deskOf = (text: string) => this.desks.find(({ entry }) => entry.isIn(text))
    const open = notes.filter(({ text }) => deskOf(text))
    const note = this.chance.pick(open.length > 0 ? open : notes)
    const entry = this.findEntry(note.text)
    const what = entry ? this.chance.pick(['remark', 'remark', 'remark', 'lock', 'delete'] as const) : 'remark'
    this.office[what](note)
    if (what === 'delete') entry?.noteDeleted()
    const desk = deskOf(note.text)
    if (desk) await this.save(desk)
  }

  private async takeOtherPhone() {
    this.phone = this.phone === 'one' ? 'other' : 'one'
    this.note(`They take the ${this.phone} phone`)
    // What was just closed there must not tidy up here.
    await this.pass(0)
    this.endApp()
    this.device.exchange()
    this.app = this.startApp()
    await this.pass(0)
    await this.signIn(this.person || this.chance.pick(PEOPLE))
  }

  private async changeForm() {
    const change = this.chance.pick(['reworded', 'reworded', 'extended', 'withdrawn'])
    this.note(`A form is ${change}`)
    if (change === 'reworded') this.site.rewordForm(DIARY, `Until ${this.diary.length}`)
    else if (change === 'extended') this.site.changeForm(LOAD, { newField: `Field ${this.diary.length}` })
    else if (this.chance.happens(0.2)) {
      this.site.changeForm(LOAD, { isWithdrawn: true })
      this.withdrawnForms.add(LOAD)
    }
  }

  /** An app keeps the time zone that it started in. */
  private async fly() {
    const zone = this.chance.pick(ZONES)
    this.note(`Everybody flies: ${zone}`)
    travelTo(zone)
    await this.restart()
  }

  /** Forms stay open. Whoever comes back goes on with one of them. */
  private async putAway() {
    changeAppState('background')
    await this.pass(this.chance.pick([0, SECOND, MINUTE]))
    this.skip(this.chance.pick(BREAKS))
    this.note('The phone was put away')
    changeAppState('active')
    await this.pass(SECOND)
    await this.goOn()
  }

  private async switchAccount() {
    this.closeForms(() => true)
    const other = this.chance.pick(PEOPLE)
    if (other !== this.person) await this.waitFor(this.app.auth.logout())
    await this.signIn(other)
  }

  /** The phone refuses a single write. */
  private async fillUp() {
    this.note('The phone is almost full')
    this.device.refuseAfter(this.chance.between(1, 8))
  }

  private async restart() {
    this.note(this.device.isKilled ? 'The app was swiped away, and is started again' : 'The app is started again')
    // What the former app had just closed must not tidy up under the next one.
    await this.pass(0)
    this.endApp()
    this.app = this.startApp()
    await this.pass(0)
    const isSame = this.person && this.chance.happens(0.7)
    await this.signIn(isSame ? this.person : this.chance.pick(PEOPLE))
  }

  protected override endApp() {
    if (!this.device.isKilled) this.desks.forEach((desk) => this.noteLeft(desk))
    super.endApp()
    this.desks = []
  }

  /** With a good line, everybody saves what they have open, and everything gets time to be sent. */
  private async spendEvening() {
    this.note('Evening')
    this.site.worsenLine(false)
    this.site.connect()
    await this.pass(10 * MINUTE)
    for (const desk of this.desks) if (!desk.entry.texts.at(-1)?.isSaved) await this.save(desk)
    for (const _ of PHONES) {
      for (const name of PEOPLE) {
        this.endApp()
        this.app = this.startApp()
        await this.signIn(name)
        for (const desk of this.desks) await this.save(desk)
        await this.pass(10 * MINUTE)
        await this.correctHeldBack()
        await this.settleDeleted()
        await this.answerQuestions()
        // Nobody sees that a form has changed before it's clear which entry it is.
        await this.correctHeldBack()
        this.leftovers.push(...this.app.queue.queue.filter(isWaiting))
        this.closeForms(() => true, { isDiscarded: false })
        await this.pass(SECOND)
      }
      this.strayCopies.push(...this.device.strayCopies)
      await this.takeOtherPhone()
    }
    this.endApp()
  }

  /** Whether an entry that the site holds is the one that was sent and never answered, people can tell. */
  private async answerQuestions() {
    const { queue } = this.app
    const findQuestion = () => queue.heldBack.find(({ error }) => error === 'maybeSaved')
    // Several entries may look alike.
    for (let entry = findQuestion(); entry; entry = findQuestion()) {
      const own = noteOf(entry)
      const isIn = this.findEntry(own)?.isIn ?? ((text) => text === own && this.hasBoth(own))
      const isSame = this.isOnSite(entry.similarIds, isIn)
      this.note(`${this.person} says that "${noteOf(entry)}" is ${isSame ? 'the same' : 'another one'}`)
      queue.settleSimilar(entry.id, isSame)
      await this.pass(MINUTE)
    }
  }

  /** What others have deleted becomes a new entry, or goes from here as well. */
  private async settleDeleted() {
    const { queue, user } = this.app
    for (const held of queue.heldBack.filter(({ error }) => error === 'gone')) {
      const isKept = this.chance.happens(0.7)
      this.note(`${this.person} ${isKept ? 'keeps' : 'deletes'} "${noteOf(held)}"`)
      if (isKept) queue.saveAsNew(held.id, user.user?.id ?? 0)
      else {
        queue.removeEntryFromQueue(held.id)
        this.findEntry(noteOf(held))?.noteDeleted()
      }
      await this.pass(MINUTE)
    }
  }

  private hasBoth(text: string) {
    const pair = this.pairs.find((known) => known.text === text)
    return this.site.notes.filter((note) => note.text === text).length >= (pair?.saved ?? 0)
  }

  private isOnSite(similarIds: SimilarIds = {}, isOwn: (text: string) => boolean) {
    const ids = Object.values(similarIds)
    return this.site.notes.some(({ id, text }) => ids.includes(id) && isOwn(text))
  }

  /** Entries whose form has got another field are looked through, and saved as they are. */
  private async correctHeldBack() {
    const { queue } = this.app
    for (const { id, formId, groupUserIds } of queue.heldBack.filter(({ error }) => error === 'schemaMismatch')) {
      const request = { eventId: id, formId: Number(formId), userIds: [...groupUserIds], isOfflineEntry: true }
      const openForm = await this.waitFor(this.app.openForm(request))
      if (openForm) await this.press(openForm, () => true)
      openForm?.leave(true)
      await this.pass(MINUTE)
    }
  }

  private findEntry(text: string) {
    return this.entries.find((entry) => entry.isIn(text))
  }

  private findFaults() {
    const stored = this.site.notes
    const waiting = this.leftovers.map(noteOf)
    const unexplained = this.leftovers.filter(({ error, formId, ...entry }) => {
      if (error === 'locked') return !this.office.hasLocked(this.findEntry(noteOf(entry))?.isIn ?? (() => false))
      // The site itself refuses an entry whose form is withdrawn at that very moment.
      return !(error && this.withdrawnForms.has(formId ?? 0))
    })
    return [
      ...this.entries.flatMap((entry) =>
        entry.findFaults(
          stored.filter(({ text }) => entry.isIn(text)),
          waiting.filter(entry.isIn),
        ),
      ),
      ...this.pairs.flatMap(({ text, saved }) => {
        const count = [...stored.map((note) => note.text), ...waiting].filter((held) => held === text).length
        return count < saved || count > 2 ? `"${text}" is there ${count} times, and was saved ${saved} times` : []
      }),
      ...[...this.left]
        .filter(([, formId]) => !this.withdrawnForms.has(formId))
        .map(([text]) => `"${text}" was typed, and never came back`),
      ...this.lostFiles,
      ...this.strayCopies.map((path) => `${path} is a copy that nobody needs`),
      ...this.office.findFaults(stored),
      ...unexplained.map((entry) => `"${noteOf(entry)}" still waits, for no good reason (${entry.error})`),
    ]
  }
}
