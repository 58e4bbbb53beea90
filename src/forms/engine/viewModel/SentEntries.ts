import type { Event, EventRecord } from '../Event'
import { type EventForm, NOT_SAVED, type SearchSettings } from '../EventForm'

interface Sending {
  form: EventForm
  search: SearchSettings
  /** Whether the entries are still to be sent once the earlier ones have been looked for. */
  isWanted: () => boolean
  /** Gives the id of each, and null for one that wasn't saved. */
  save: (events: readonly Event[]) => Promise<readonly (number | null)[]>
}

/** What an open form has sent as new, so that however often somebody presses, each person has one entry. */
export class SentEntries {
  /** As far as the server has told them, by the person that the entry is about. */
  private readonly ids = new Map<number, number>()
  /** The answer never came, or proved nothing: the server may have them all the same. */
  private unproven: readonly EventRecord[] = []

  /** Gives the ids that the entries have on the server. Rejects when one of them wasn't saved. */
  async save(events: readonly Event[], { form, search, isWanted, save }: Sending) {
    if (this.unproven.length > 0) await this.find(form, search)
    if (!isWanted()) throw new Error('Nobody waits for this save any more')
    const sent = events.map((event) => (event.id > 0 ? event : event.with({ id: this.ids.get(event.userId) ?? -1 })))
    this.unproven = [...this.unproven, ...sent.filter(({ id }) => id <= 0)]
    const ids = await save(sent)
    this.note(sent, ids)
    return ids.map((id) => {
      if (id === null) throw NOT_SAVED
      return id
    })
  }

  private async find(form: EventForm, search: SearchSettings) {
    const { unproven } = this
    try {
      this.note(unproven, await form.findSavedEvents({ events: unproven, ...search }))
    } catch (error) {
      // Whoever may enter data and see none could never save again.
      if (Object(Object(error).error).type !== 'KelvoraException') throw error
    }
  }

  private note(events: readonly EventRecord[], ids: readonly (number | null)[]) {
    for (const [index, { userId }] of events.entries()) {
      const id = ids[index]
      // The answer to an earlier try can come last.
      if (id && !this.ids.has(userId)) this.ids.set(userId, id)
    }
    this.unproven = this.unproven.filter(({ userId }) => !this.ids.has(userId))
  }
}
