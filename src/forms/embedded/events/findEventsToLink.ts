import { endOfDay, format, isWithinInterval, startOfDay, startOfSecond } from 'date-fns'

import { type EntryFilters, FormType, IEventService } from '@/api'
import { type EmbeddedEventValue, type Field, FULL_DATE_TIME_MS_FORMAT } from '@/forms/engine'
import { readLinkedEntry } from '@/forms/entry'
import { type EntryQueue, formatOfflineQueueEntryAsEvent, readEvent } from '@/offline'
import type { SavedAccount } from '@/storage'

/** From the beginning of a day to the end of another. */
export interface DateRange {
  start: Date
  end: Date
}

/** What is looked for among the entries of the linked form. */
export interface EventSearch {
  range: DateRange
  /** Without a connection they play no part. */
  filters: EntryFilters
}

export interface EventSources {
  readonly accounts: { readonly currentAccount: Pick<SavedAccount, 'timezoneOffset'> | null }
  readonly offline: { readonly isOfflineMode: boolean }
  readonly queue: Pick<EntryQueue, 'getEntriesToSync'>
  readonly nameOf: (userId: number) => string
}

/** A person's entries that a field can link. Without a connection, those that wait to be sent. */
export async function findEventsToLink(
  field: Field,
  userId: number,
  { range: { start, end }, filters }: EventSearch,
  { accounts, offline, queue, nameOf }: EventSources,
): Promise<EmbeddedEventValue[]> {
  const days = { start: startOfDay(start), end: startOfSecond(endOfDay(end)) }
  const offset = accounts.currentAccount?.timezoneOffset
  const found = offline.isOfflineMode
    ? findInQueue(field, userId, days, queue).map((entry) => formatOfflineQueueEntryAsEvent(entry, offset))
    : await IEventService.findEventsThatCanBeLinkedAsRelatedEvents(
        userId,
        Number(field.formId),
        -1,
        format(days.start, FULL_DATE_TIME_MS_FORMAT),
        format(days.end, FULL_DATE_TIME_MS_FORMAT),
        filters,
      )
  const reading = {
    formFields: field.embeddedFormSchema?.formFields ?? [],
    offset,
    nameOf,
  }
  return (found ?? []).flatMap((event) => readLinkedEntry(event, reading) ?? [])
}

/** What the field says of the entries that it links. */
export const initialFilters = ({ formId, appliesTo }: Field): EntryFilters =>
  Object.assign(
    {
      formId: Number(formId),
      formType: FormType.EVENT,
      groupIds: [],
      matchAll: true,
      maximumAge: -1,
      minimumAge: -1,
      sex: null,
      filters: [],
    },
    appliesTo,
  )

const findInQueue = ({ formId }: Field, userId: number, days: DateRange, queue: EventSources['queue']) =>
  queue.getEntriesToSync().filter((entry) => {
    if (entry.formId !== formId || entry.isGroupEntry) return false
    const event = readEvent(entry)
    return event.userId === userId && isWithinInterval(startOfSecond(event.startTime), days)
  })
