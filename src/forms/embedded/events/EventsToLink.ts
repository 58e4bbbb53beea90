import { subMonths } from 'date-fns'

import type { EmbeddedEventValue } from '@/forms/engine'
import { embeddedEventProperties } from '@/forms/entry'
import { Fetched, observeFields } from '@/state'

import { type EmbeddedEvents, idsOf } from './EmbeddedEvents'
import { type DateRange, type EventSearch, initialFilters } from './findEventsToLink'

export type FindEvents = (search: EventSearch) => Promise<readonly EmbeddedEventValue[]>

const USUAL_MONTHS = 12

/** What a user can choose from while they choose what a field links, and what is ticked by then. */
export class EventsToLink {
  /** What was looked for last. */
  search: EventSearch
  selectedEvents: readonly number[] = []
  readonly events: EmbeddedEvents
  /** By any search: what was ticked stays so when the next one doesn't find it. */
  private readonly everFound = new Map<number | null, EmbeddedEventValue>()
  private readonly found: Fetched<readonly EmbeddedEventValue[]>
  private readonly find: FindEvents

  constructor(events: EmbeddedEvents, find: FindEvents) {
    this.events = events
    this.find = find
    this.found = new Fetched(`What "${events.field.name}" can link`)
    this.search = { range: initialDates(events), filters: initialFilters(events.field) }
    this.selectedEvents = idsOf(events.value)
    observeFields(this, { except: ['events', 'everFound', 'found', 'find'] })
  }

  /** What the last search has found. */
  get eventsToLink() {
    return this.found.value ?? []
  }

  /** Until the first search has ended, and during every other. */
  get isLoading() {
    return this.found.isRunning || !(this.found.value || this.failure)
  }

  /** Why the last search failed. */
  get failure() {
    return this.found.failure
  }

  get isAllChecked() {
    const { eventsToLink, selectedEvents } = this
    return eventsToLink.length > 0 && idsOf(eventsToLink).every((id) => selectedEvents.includes(id))
  }

  /** Whether others are ticked than those that are linked. */
  get hasChanged() {
    const linked = idsOf(this.events.value)
    return this.selectedEvents.length !== linked.length || this.selectedEvents.some((id) => !linked.includes(id))
  }

  handleCheckbox(id: number) {
    const others = this.selectedEvents.filter((selected) => selected !== id)
    this.selectedEvents = others.length < this.selectedEvents.length ? others : [...others, id]
  }

  /** Ticks all that was found, or none of it when all is ticked. What was not found stays as it is. */
  toggleAllChecked() {
    const found = idsOf(this.eventsToLink)
    const others = this.selectedEvents.filter((id) => !found.includes(id))
    this.selectedEvents = this.isAllChecked ? others : [...new Set([...this.selectedEvents, ...found])]
  }

  /** Looks for what can be linked: once more, or for something else than before. */
  async fetchSuggestions(changes: Partial<EventSearch> = {}) {
    const search = { ...this.search, ...changes }
    this.search = search
    await this.found.fetch(
      () => this.find(search),
      (found) => found.forEach((record) => this.everFound.set(record.eventId, record)),
    )
  }

  /** Links what is ticked. */
  handleLinkEvents() {
    const found = new Set([...this.eventsToLink, ...this.everFound.values()])
    return this.events.linkSelected(this.selectedEvents, [...found])
  }
}

/** The last year, unless the field says otherwise. */
function initialDates({ field }: EmbeddedEvents): DateRange {
  const { startMonthShift, endMonthShift } = embeddedEventProperties(field)
  const now = new Date()
  return { start: subMonths(now, startMonthShift || USUAL_MONTHS), end: subMonths(now, endMonthShift ?? 0) }
}
