import { subMonths } from 'date-fns'

import { logFailure } from '@/api'
import type { EmbeddedEventValue } from '@/forms/engine'
import { embeddedEventProperties } from '@/forms/entry'
import { observeFields } from '@/state'

import { type EmbeddedEvents, idsOf } from './EmbeddedEvents'
import { type DateRange, type EventSearch, initialFilters } from './findEventsToLink'

export type FindEvents = (search: EventSearch) => Promise<readonly EmbeddedEventValue[]>

const USUAL_MONTHS = 12

/** What a user can choose from while they choose what a field links, and what is ticked by then. */
export class EventsToLink {
  /** What was looked for last. */
  search: EventSearch
  /** What the last search has found. */
  eventsToLink: readonly EmbeddedEventValue[] = []
  selectedEvents: readonly number[] = []
  /** Until the first search has ended, and during every other. */
  isLoading = true
  /** Why the last search failed. */
  failure: unknown = null
  readonly events: EmbeddedEvents
  /** By any search: what was ticked stays so when the next one doesn't find it. */
  private readonly everFound = new Map<number | null, EmbeddedEventValue>()
  private readonly find: FindEvents

  constructor(events: EmbeddedEvents, find: FindEvents) {
    this.events = events
    this.find = find
    this.search = { range: initialDates(events), filters: initialFilters(events.field) }
    this.selectedEvents = idsOf(events.value)
    observeFields(this, { except: ['events', 'everFound', 'find'] })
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
    this.begin(search)
    try {
      const found = await this.find(search)
      if (this.search === search) this.end(found, null)
    } catch (error) {
      logFailure(`What "${this.events.field.name}" can link`, error)
      if (this.search === search) this.end([], error)
    }
  }

  /** Links what is ticked. */
  handleLinkEvents() {
    const found = new Set([...this.eventsToLink, ...this.everFound.values()])
    return this.events.linkSelected(this.selectedEvents, [...found])
  }

  private begin(search: EventSearch) {
    this.search = search
    this.isLoading = true
    this.failure = null
  }

  private end(found: readonly EmbeddedEventValue[], failure: unknown) {
    for (const record of found) this.everFound.set(record.eventId, record)
    this.eventsToLink = found
    this.failure = failure
    this.isLoading = false
  }
}

/** The last year, unless the field says otherwise. */
function initialDates({ field }: EmbeddedEvents): DateRange {
  const { startMonthShift, endMonthShift } = embeddedEventProperties(field)
  const now = new Date()
  return { start: subMonths(now, startMonthShift || USUAL_MONTHS), end: subMonths(now, endMonthShift ?? 0) }
}
