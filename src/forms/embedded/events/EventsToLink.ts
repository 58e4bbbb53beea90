import { subMonths } from 'date-fns'
import { makeAutoObservable, observableRef } from 'mobx'

import { logFailure } from '@/api'
import type { EmbeddedEventValue } from '@/forms/engine'
import { embeddedEventProperties } from '@/forms/entry'

import { type EmbeddedEvents, idsOf } from './EmbeddedEvents'
import type { DateRange } from './findEventsToLink'

export type FindEvents = (range: DateRange) => Promise<readonly EmbeddedEventValue[]>

const USUAL_MONTHS = 12

/** What a user can choose from while they choose what a field links, and what is ticked by then. */
export class EventsToLink {
  range: DateRange
  /** What the last search has found. */
  eventsToLink: readonly EmbeddedEventValue[] = []
  selectedEvents: readonly number[] = []
  /** Until the first search has ended, and during every other. */
  isLoading = true
  /** Why the last search failed. */
  failure: unknown = null
  private newestSearch: object | null = null
  private readonly events: EmbeddedEvents
  private readonly find: FindEvents

  constructor(events: EmbeddedEvents, find: FindEvents) {
    this.events = events
    this.find = find
    this.range = initialDates(events)
    this.selectedEvents = idsOf(events.value)
    makeAutoObservable<this, 'newestSearch' | 'events' | 'find'>(
      this,
      {
        range: observableRef,
        eventsToLink: observableRef,
        selectedEvents: observableRef,
        failure: observableRef,
        newestSearch: false,
        events: false,
        find: false,
      },
      { autoBind: true },
    )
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

  /** Looks for what can be linked, in other days if they are given. */
  async fetchSuggestions(range = this.range) {
    const search = {}
    this.begin(search, range)
    try {
      const found = await this.find(range)
      if (this.newestSearch === search) this.end(found, null)
    } catch (error) {
      logFailure(`What "${this.events.field.name}" can link`, error)
      if (this.newestSearch === search) this.end([], error)
    }
  }

  /** Links what is ticked. */
  handleLinkEvents() {
    return this.events.linkSelected(this.selectedEvents, this.eventsToLink)
  }

  private begin(search: object, range: DateRange) {
    this.newestSearch = search
    this.range = range
    this.isLoading = true
    this.failure = null
  }

  private end(found: readonly EmbeddedEventValue[], failure: unknown) {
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
