import { reaction } from 'mobx'

import { appFailure, type EventJSON, type FormSchema } from '@/api'
import { CopySweep } from '@/files'
import { type EntryToQueue, type Event, linkedEntryIds, noteAnswers, noteGone, noteSimilar } from '@/forms/engine'
import { observeFields } from '@/state'
import { type CurrentStorage, findUnfinishedForms, type OfflineQueueEntry, type SecureStorage } from '@/storage'

import { recordFormerCopies } from './entryFiles'
import { isQueueId, LinkNotes } from './LinkNotes'
import { SavedIds } from './SavedIds'
import { openFormOf, readEvent, readForm, readNote, toQueuedEntry, writeNote } from './queuedEntry'
import { keyOf, readKeptEntries } from './readKeptEntries'

type Recalculate = (event: Event, form: FormSchema) => Promise<Event>

const DAY = 24 * 60 * 60_000

/** Thrown when the device doesn't take an entry, so the form has to stay open with it. */
const NOT_KEPT = appFailure('AppException', { subType: 'StorageException' })

/**
 * The signed-in account's entries that wait for the server, and those of the last day that it has. Each change is on the
 * device before anybody hears of it, under a key of the entry's own: what that costs doesn't depend on how many wait. From
 * there the entries join the account's record when there is time for it.
 */
export class EntryQueue {
  /** In the order in which the entries were made. */
  queue: readonly OfflineQueueEntry[] = []
  /** Whose entries these are; null while nobody is signed in. */
  account: SecureStorage | null = null
  readonly savedIds = new SavedIds()
  readonly links = new LinkNotes(this)
  /** Of the files that the entries hold. */
  readonly copies = new CopySweep(this)
  private calculate: Recalculate = (event) => Promise.resolve(event)
  /** No longer in the queue, though a form may still be open with them. */
  private readonly former = new Map<number, OfflineQueueEntry>()
  private readonly ownKeys = new Set<ReturnType<typeof keyOf>>()
  private readonly current: CurrentStorage

  constructor(current: CurrentStorage) {
    this.current = current
    observeFields(this, { except: ['savedIds', 'links', 'copies', 'calculate', 'former', 'ownKeys', 'current'] })
  }

  /** Follows the account that is open, until the returned function is called. */
  start() {
    const stops = [
      reaction(
        () => this.current.openSettings?.storage ?? null,
        (account) => this.open(account),
        { fireImmediately: true },
      ),
      this.copies.start(),
    ]
    return () => stops.forEach((stop) => stop())
  }

  /** Whoever can calculate says how, until the returned function is called. */
  calculateWith(calculate: Recalculate) {
    const before = this.calculate
    this.calculate = calculate
    return () => {
      this.calculate = before
    }
  }

  /** An entry that nobody has open, with what follows from its values. */
  recalculate(event: Event, form: FormSchema) {
    return this.calculate(event, form)
  }

  /** Those that the server doesn't have, for whatever reason. */
  get unsent() {
    return this.queue.filter(({ synced }) => !synced)
  }

  /** Those that wait to be sent. */
  getEntriesToSync() {
    return this.unsent.filter(({ error }) => !error)
  }

  /** Those that the server won't get before the user does something about it. */
  get heldBack() {
    return this.unsent.filter(({ error }) => error)
  }

  /** By its id in the queue or, once the server has it, by its id there. */
  getQueueItemFromId(id: number | string) {
    return this.find(Number(id)) ?? this.queue.find(({ eventId }) => eventId === Number(id))
  }

  /**
   * The entry that waits here and that the server has already, as `stored`. Where an answer was lost, only the text tells
   * that: once it has been changed on the server, nobody would find it any more, and there would be two.
   */
  recognise(stored: EventJSON) {
    const storedId = Number(stored.value.id)
    for (const entry of this.queue) {
      const { eventId, formId, synced, unproven } = entry
      if (synced || formId !== Number(stored.value.formId) || !(eventId || unproven?.length)) continue
      const note = readNote(entry)
      if ([...note.ids.values()].includes(storedId)) return entry
      const form = openFormOf(entry)
      const sent = note.unproven.find((event) => form.isStoredAs(event, stored))
      if (!sent) continue
      this.update(entry.id, (known) => writeNote(known, noteAnswers(note, [sent], [storedId])))
      return entry
    }
    return undefined
  }

  find(id: number) {
    return this.queue.find((entry) => entry.id === id)
  }

  /** For an entry that is about to wait here. */
  newId() {
    return Math.max(Date.now(), (this.queue.at(-1)?.id ?? 0) + 1)
  }

  /** Keeps a new entry, or one that was changed in its place. Throws when the device doesn't take it. */
  saveEntryToQueue(entry: EntryToQueue) {
    const { existingId } = entry
    const former = existingId === null ? undefined : (this.find(existingId) ?? this.former.get(existingId))
    const queued = toQueuedEntry(entry, former?.id ?? existingId ?? this.newId(), former)
    this.keep(queued)
    if (!former) this.links.note({ holderId: queued.id, linkedIds: queued.embeddedEventIds, isLinked: true })
    return queued
  }

  /**
   * An entry links others from now on, or no longer does: the server learns that as soon as it can. `account` is whose
   * entries they are.
   */
  link(holderId: number, linkedIds: readonly number[], isLinked: boolean, account = this.account) {
    this.links.note({ holderId, linkedIds, isLinked }, account)
    const waiting = this.getQueueItemFromId(holderId)
    if (!waiting || account?.id !== this.account?.id) return
    this.update(waiting.id, ({ embeddedEventIds }) => {
      const others = embeddedEventIds.filter((id) => !linkedIds.some((linkedId) => this.links.isSame(id, linkedId)))
      return { embeddedEventIds: isLinked ? [...others, ...linkedIds] : others }
    })
  }

  /** Under which the server has an entry, or else its id here. */
  idThere(id: number) {
    return (this.find(id) ?? this.former.get(id))?.eventId ?? id
  }

  /** Changes what is known of an entry, unless it has gone meanwhile. */
  update(id: number, change: (entry: OfflineQueueEntry) => Partial<OfflineQueueEntry>) {
    const entry = this.find(id)
    if (entry) this.keep({ ...entry, ...change(entry) })
  }

  /** The user has said whether an entry is the one on the server that it may be. */
  settleSimilar(id: number, isSame: boolean) {
    const { similarIds = {} } = this.find(id) ?? {}
    const settled = { error: null, similarIds: {} }
    this.update(id, (entry) => {
      const note = noteSimilar(readNote(entry), similarIds, isSame)
      const isCorrection = isSame && entry.isSentTextUnknown
      return { ...writeNote(entry, isCorrection ? { ...note, corrections: [] } : note), ...settled }
    })
    if (!isSame) return
    const known = Object.values(similarIds)
    this.savedIds.add(known)
    // It can't be any other one as well: those are looked for anew.
    for (const other of this.queue) {
      const isAsked = Object.values(other.similarIds ?? {}).some((similarId) => known.includes(similarId))
      if (isAsked) this.update(other.id, () => settled)
    }
  }

  /** It has been deleted on the server, and the user wants to have it there. */
  saveAsNew(id: number, enteredBy: number) {
    this.update(id, (entry) => {
      const event = readEvent(entry).with({ id: -1, uuid: null, enteredBy, numberOfComments: 0, locked: false })
      const anew = { ...entry, data: JSON.stringify(event), eventId: undefined, eventIds: undefined }
      return {
        ...anew,
        ...writeNote(anew, noteGone(readNote(entry), entry.goneUserIds ?? [])),
        error: null,
        goneUserIds: undefined,
      }
    })
    for (const { id: holderId, embeddedEventIds } of this.queue) {
      if (holderId === id) this.links.note({ holderId, linkedIds: embeddedEventIds, isLinked: true })
      else if (embeddedEventIds.includes(id)) this.links.note({ holderId, linkedIds: [id], isLinked: true })
    }
  }

  /** Everything that has failed is tried once more. */
  refreshEntries() {
    for (const { id, error, synced } of this.queue) {
      if (error && !synced) this.update(id, () => ({ error: null, errorReason: '' }))
    }
  }

  /** A file of the entry has gone from the device, so it is sent without that one. */
  sendWithoutMissingFile(id: number) {
    this.update(id, ({ missingFile = '', sentFiles }) => ({
      error: null,
      errorReason: '',
      missingFile: undefined,
      sentFiles: { ...sentFiles, [missingFile]: '' },
    }))
  }

  /** What "Delete entry" does to one that is held back: the server never gets it. */
  removeEntryFromQueue(id: number) {
    const entry = this.find(id)
    if (!entry) return
    this.write(id, null)
    this.queue = this.queue.filter((known) => known !== entry)
    this.links.forget(id)
  }

  /** Drops what the server has had for a day, and moves the others into the account's record. */
  tidy() {
    const needed = this.neededIds()
    const isOld = ({ id, synced, updated }: OfflineQueueEntry) =>
      synced && updated < Date.now() - DAY && !needed.has(id)
    for (const entry of this.queue.filter(isOld)) this.former.set(entry.id, entry)
    const kept = this.queue.filter((entry) => !isOld(entry))
    const isChanged = kept.length < this.queue.length || this.ownKeys.size > 0
    this.queue = kept
    if (isChanged) this.joinRecord()
  }

  private open(account: SecureStorage | null) {
    if (account?.id !== this.account?.id) this.former.clear()
    // First: whoever follows it ends what was done for the account before.
    this.account = account
    this.savedIds.open(account)
    this.links.open(account)
    this.ownKeys.clear()
    this.queue = []
    if (account) this.readKept(account)
    this.savedIds.add(this.queue.flatMap(({ eventId, eventIds = [eventId] }) => eventIds.flatMap((id) => id || [])))
    if (!account) return
    for (const entry of this.queue) recordFormerCopies(entry, account)
    this.tidy()
  }

  private readKept(account: SecureStorage) {
    const recorded = this.current.openSettings?.settings.account.offlineQueue
    const { entries, ownKeys, takenOver } = readKeptEntries(account, recorded)
    for (const key of ownKeys) this.ownKeys.add(key)
    this.queue = entries
    const isKnown = (id: number) => !isQueueId(id) || this.find(id) !== undefined
    // The app may have ended between an entry and the note of what it links, or the device had no room for that.
    for (const { id: holderId, embeddedEventIds } of [...takenOver, ...entries.filter(({ eventId }) => !eventId)]) {
      const linkedIds = embeddedEventIds.filter(isKnown)
      if (linkedIds.length > 0) this.links.note({ holderId, linkedIds, isLinked: true })
    }
    if (takenOver.length > 0) this.joinRecord()
  }

  private joinRecord() {
    const { account, current, ownKeys } = this
    const forms = new Map<string, FormSchema>()
    const offlineQueue = this.queue.map((entry) => {
      const { formSchema } = entry
      if (!formSchema) return entry
      const rawFormSchema = forms.get(formSchema) ?? readForm(entry)
      forms.set(formSchema, rawFormSchema)
      return { ...entry, rawFormSchema }
    })
    const recorded = current.openSettings?.settings.account.offlineQueue
    if (!current.openSettings?.setMultipleSettings({ account: { offlineQueue } })) {
      // There is no room for them there, and with them in it, no other setting could be kept either.
      current.openSettings?.setMultipleSettings({ account: { offlineQueue: recorded } })
      return
    }
    for (const key of ownKeys) account?.remove(key)
    ownKeys.clear()
  }

  private keep(entry: OfflineQueueEntry) {
    this.write(entry.id, entry)
    this.queue = this.find(entry.id)
      ? this.queue.map((known) => (known.id === entry.id ? entry : known))
      : [...this.queue, entry]
  }

  private write(id: number, entry: OfflineQueueEntry | null) {
    if (!this.account?.set(keyOf(id), entry)) throw NOT_KEPT
    this.ownKeys.add(keyOf(id))
  }

  /** Entries that are still to be linked on the server, or whose form somebody had to leave. */
  private neededIds() {
    const linking = this.links.notes.flatMap(({ holderId, linkedId }) => [holderId, linkedId])
    const unfinished = this.account ? findUnfinishedForms(this.account) : []
    const left = unfinished.flatMap(({ form }) => [form?.params.eventId, form?.linkedBy?.form.eventId])
    // Nothing else knows what a new entry links that nobody has saved yet.
    const linked = unfinished.flatMap(({ form }) => {
      const values = form && 'held' in form ? form.held.values : {}
      return linkedEntryIds({ embeddedEventFieldNames: Object.keys(values) }, values)
    })
    return new Set([...linking, ...left, ...linked])
  }
}
