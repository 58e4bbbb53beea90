import { type FormSchema, inTime, kelvoraAPI } from '@/api'
import { EventForm, klFormToSimpleJSON, overStored, SentEntries } from '@/forms/engine'
import type { OfflineQueueEntry } from '@/storage'

import { sendFiles } from './entryFiles'
import type { EntryQueue } from './EntryQueue'
import { readNote, splitEntry, writeNote } from './queuedEntry'

/** Nobody waits for it, and a server that is slow may still save what has been given up here. */
const PATIENCE = 2 * 60_000

export interface Server {
  /** Rejects as soon as the connection goes. */
  whileOnline: <Answer>(answer: Promise<Answer>) => Promise<Answer>
  getApiToken: () => string | null
  readonly timezoneOffset: number | undefined
  learnOffset: () => Promise<number | undefined>
}

/** What a run of the queue works with. */
export interface Sending {
  queue: EntryQueue
  server: Server
  /** The copies that the device keeps of the files of database records. */
  copies: { getFileCopy(pair: string): string | undefined }
  /** Whether the account that it began with is still signed in, with a connection. */
  isWanted: () => boolean
}

/**
 * Sends one entry of the queue, or changes it where the server has it already. Rejects when the server doesn't have it
 * then. What is typed into the entry meanwhile waits for the next time.
 */
export async function sendEntry(
  entry: OfflineQueueEntry,
  schema: FormSchema,
  { queue, server, copies, isWanted }: Sending,
) {
  const form = new EventForm(klFormToSimpleJSON(schema))
  const answerOf = <Answer>(answer: Promise<Answer>) => server.whileOnline(inTime(answer, PATIENCE, 'the server'))
  const { account } = queue
  const note = (change: (known: OfflineQueueEntry) => Partial<OfflineQueueEntry>) => {
    if (queue.account !== account) throw new Error('The account has been closed')
    queue.update(entry.id, change)
  }

  const checkWanted = () => {
    if (!isWanted()) throw new Error('The server can no longer be asked')
  }

  const typed = splitEntry(entry)
  // First of all: from here on both sides speak of the same files.
  const releaseCopies = queue.copies.hold(() => [entry.data])
  const asStored = await sendFiles(typed, form, {
    owner: account,
    getApiToken() {
      checkWanted()
      return server.getApiToken()
    },
    findCopy: (pair) => copies.getFileCopy(pair),
    sentFiles: entry.sentFiles ?? {},
    onSent: (pair, stored) => note(({ sentFiles }) => ({ sentFiles: { ...sentFiles, [pair]: stored } })),
  }).finally(releaseCopies)
  const latest = queue.find(entry.id)
  // What was typed meanwhile goes in its place.
  if (!latest || latest.data !== entry.data) return
  const noted = readNote(latest)
  // The version before has noted files by the names that they have here.
  const sentBefore = {
    ...noted,
    unproven: noted.unproven.map(asStored),
    arrived: noted.arrived.map(asStored),
    corrections: noted.corrections.map(asStored),
  }
  const isTextUnknown = Boolean(latest.isSentTextUnknown)
  const noteKnownText = () => {
    if (isTextUnknown) note(() => ({ isSentTextUnknown: false }))
  }
  const sent = new SentEntries(sentBefore, (state) => note((known) => writeNote(known, state)))
  const typedAt = kelvoraAPI.toServerClock(entry.updated)
  const ids = await sent.save(typed.map(asStored), {
    isWanted,
    typedAt,
    merge: (event, known) =>
      answerOf(
        // A correction may not have arrived, and there is no earlier text to tell that by.
        overStored(event, isTextUnknown ? { ...known, corrections: [] } : known, {
          form,
          offset: server.timezoneOffset,
          typedAt,
          recalculate: (merged) => queue.recalculate(merged, schema),
        }),
      ),
    find: (events) =>
      answerOf(
        form.findSavedEvents({
          events,
          offset: server.timezoneOffset,
          heldIds: [...queue.savedIds, ...sent.note.otherIds],
          isAnother: (stored) => (queue.recognise(stored) ?? entry).id !== entry.id,
        }),
      ),
    async save(events) {
      checkWanted()
      // What the version before had sent isn't there. From here on the text is noted.
      if (events.every(({ id }) => id <= 0)) noteKnownText()
      if (entry.isGroupEntry) return answerOf(form.saveEvents({ events }))
      return Promise.all(events.map(async (event) => (await answerOf(form.saveEvent({ event }))).id))
    },
  })

  noteKnownText()
  queue.savedIds.add(ids)
  if (queue.find(entry.id)?.data !== entry.data) return
  note(() => ({ synced: true, updated: Date.now(), data: null, formSchema: '' }))
}
