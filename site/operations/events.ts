/*
 * Saves, reads, links and summarises entries. Saving runs through saveEntry, which checks the
 * caller, stores the entry and then fills its history fields. Reading starts from selectEntries or
 * from a lookup by id, and the entries found mostly leave through asEvent, which shifts their
 * times by the site's offset; askedTime takes the same offset off the times in a request, so that
 * both sides compare alike. Links are kept beside the entries, as a Set of linked ids for each
 * holder's id.
 */
import type { EntrySummary, EventJSON, EventJSONValue } from '../../src/api/records.ts'
import { mostRecentData } from '../aggregateData.ts'
import { isRecord } from '../arguments.ts'
import { EVENT } from '../data/formBuilder.ts'
import { fillHistoryFields } from '../historyFields.ts'
import { rowFilter } from '../rowFilter.ts'
import { selectEntries } from '../selectEntries.ts'
import type { Entries, Organisation } from '../organisation.ts'
import { noAccess, RpcException } from '../refusals.ts'
import type { Operations, SignedInCall } from './call.ts'

/**
 * Only the presence of id, userId and formId is checked, not their types, which is why the code
 * below turns them into numbers with Number() before using them.
 */
const isEntryValue = (value: unknown): value is EventJSONValue =>
  isRecord(value) && isRecord(value['rows']) && ['id', 'userId', 'formId'].every((name) => name in value)

/**
 * Serves events and profiles alike: type chooses the permission and the form, and shelf is where
 * the entry is kept. All the checks come before the store call, so a refused entry never reaches
 * the shelf.
 */
export const saveEntry = ({ organisation, person }: SignedInCall, type: number, shelf: Entries, value: unknown) => {
  if (!isEntryValue(value)) {
    throw new RpcException('IllegalArgumentException', 'An entry has rows, an id, a userId and a formId')
  }
  if (!person.permissions.includes(type === EVENT ? 'Enter Data' : 'Profile Data')) throw noAccess('entering data')
  // The result is dropped: the call is there so that the lookup can refuse a person the caller may
  // not reach.
  organisation.person(Number(value.userId), person)
  const form = organisation.form(type, Number(value.formId), person)
  if (form.readOnlyForAthletes && person.role === 'athlete') throw noAccess('entering data with this form')
  const stored = organisation.store(shelf, value)
  // The entry has to be on the shelf by now, because its history is worked out from its place
  // among the same user's entries on the same form. The list is turned round to run from oldest to
  // newest. indexOf compares by identity, so store must return the very object that selectEntries
  // finds.
  const entries = selectEntries(shelf, { formId: form.schema.id, userIds: [Number(value.userId)] }).toReversed()
  fillHistoryFields(form, entries, entries.indexOf(stored))
  return stored
}

/**
 * Takes off the {"type", "value"} wrapping. The value inside is still unchecked here; saveEntry
 * does that.
 */
const saveEvent = (call: SignedInCall, event: unknown): EventJSONValue => {
  if (!isRecord(event) || event['type'] !== 'event') {
    throw new RpcException('IllegalArgumentException', 'An entry is sent as {"type": "event", "value"}')
  }
  return saveEntry(call, EVENT, call.organisation.entries, event['value'])
}

/**
 * In milliseconds, like the times it is added to. With an offset of 3600000, a stored 1000000
 * leaves as "4600000", and a request for 4600000 searches from 1000000. A site without an offset
 * counts as 0.
 */
const offsetOf = ({ description }: Organisation) => description.timezoneOffset ?? 0

/** Entries come with the device's times, and leave with the site's. */
const asEvent = (organisation: Organisation, value: EventJSONValue): EventJSON => {
  // A time that isn't there adds no key at all; without this test, Number(undefined) would send
  // the text "NaN".
  const onSite = (name: 'startTime' | 'finishTime') =>
    value[name] === undefined ? {} : { [name]: String(Number(value[name]) + offsetOf(organisation)) }
  // The shifted times go into a copy. Written to the stored entry, the offset would be added again
  // at each read.
  return { type: 'event', value: { ...value, ...onSite('startTime'), ...onSite('finishTime') } }
}

/** Where the app asks for a time, it names the site's. */
const askedTime = ({ organisation, args }: SignedInCall, name: 'start' | 'end' | 'today') =>
  args.number(name) - offsetOf(organisation)

/** Lists of linked entries also tell who entered each. */
const asLinkedEvent = (organisation: Organisation, value: EventJSONValue): EventJSON => {
  // enteredBy may be text, so it is made a number before the comparison. When nobody matches, the
  // name is left blank and the entry is still sent.
  const author = organisation.people.find(({ user }) => user.id === Number(value.enteredBy))?.user
  const name = author ? `${author.firstName} ${author.lastName}` : ''
  // Both rows and row 0 are copied, so the added name stays out of the stored entry. An entry
  // without a row 0 gets one that holds just the name.
  return asEvent(organisation, { ...value, rows: { ...value.rows, 0: { ...value.rows[0], 'entered-by-user': name } } })
}

/** A new entry starts at the nearest quarter of an hour, so the one before it may start in some minutes. */
const NEAREST_QUARTER = 7.5 * 60_000

/**
 * Finds the user's latest entry on the form up to now, or null if there is none. Leaving the
 * offset aside, a request at 10:08 looks up to 10:15:30, and so still finds an entry whose start
 * was rounded up to 10:15.
 */
const previousEvent = (call: SignedInCall, userId: number): EventJSON | null => {
  const { organisation, args, person } = call
  organisation.person(userId, person)
  const end = askedTime(call, 'today') + NEAREST_QUARTER
  // Taking the first result relies on selectEntries listing the newest entry first.
  const [entry] = selectEntries(organisation.entries, { formId: args.number('formId'), userIds: [userId], end })
  return entry ? asEvent(organisation, entry) : null
}

/**
 * An athlete gets no id but their own; anyone else gets the ids of all people in the organisation.
 */
const visibleUserIds = ({ organisation, person }: SignedInCall) =>
  organisation.people.map(({ user }) => user.id).filter((id) => person.role !== 'athlete' || id === person.user.id)

/**
 * Where visibleUserIds narrows the list silently, this looks up each id asked for on behalf of the
 * caller, so organisation.person decides about every one.
 */
const requestedUserIds = ({ organisation, args, person }: SignedInCall) =>
  args.numbers('userIds').map((id) => organisation.person(id, person).user.id)

/**
 * Callers pass userIds they have already narrowed to what the person may see; nothing is checked
 * again here. Both ends of the period are moved from the site's time to that of the stored
 * entries.
 */
const entriesInTimeRange = (call: SignedInCall, userIds: number[]): EventJSON[] => {
  const { organisation, args } = call
  const period = { start: askedTime(call, 'start'), end: askedTime(call, 'end') }
  const found = selectEntries(organisation.entries, { formId: args.number('formId'), userIds, ...period })
  return found.map((entry) => asEvent(organisation, entry))
}

/**
 * Describes an entry by the first three filled fields of its first row, passing over names that
 * end in "_". A row with Sleep "7", an empty Mood, Note_ "x" and Soreness "2" gives "Sleep: 7,
 * Soreness: 2".
 */
const summary = (organisation: Organisation, entry: EventJSONValue): EntrySummary => {
  const form = organisation.forms.find(({ schema }) => schema.id === Number(entry.formId))
  const texts = Object.entries(entry.rows[0] ?? {}).filter(([name, text]) => text && !name.endsWith('_'))
  return {
    id: Number(entry.id),
    name: form?.schema.name ?? '',
    formId: Number(entry.formId),
    userId: Number(entry.userId),
    startTime: Number(entry.startTime) + offsetOf(organisation),
    endTime: Number(entry.finishTime) + offsetOf(organisation),
    eventSummary: texts
      .slice(0, 3)
      .map(([name, text]) => `${name}: ${text}`)
      .join(', '),
  }
}

/** "dd/MM/yyyy", directly followed by "HH:mm:ss:SSS". */
const readTime = (text: string): number => {
  // Date and time stand together without a space: "05/03/202414:30:00:000" gives day 5, month 3,
  // year 2024 and time [14, 30, 0, 0]. Text of another form gives no match, hence an empty list
  // and undefined parts, which are refused below.
  const [day, month, year, ...time] = [...text.matchAll(/^(\d\d)\/(\d\d)\/(\d{4})(\d\d):(\d\d):(\d\d):(\d{3})$/g)]
    .flatMap((match) => match.slice(1))
    .map(Number)
  if (day === undefined || month === undefined || year === undefined) {
    throw new RpcException('IllegalArgumentException', `"${text}" is no day and time`)
  }
  // Date counts months from 0, so March is passed as 2. The parts are read in the time zone of the
  // machine that runs this.
  return new Date(year, month - 1, day, ...time).getTime()
}

/**
 * The holder and each linked entry are looked up for the caller, so both ends have to be within
 * reach. A holder's first Set is recorded only after every lookup has gone through. Linking the
 * same entry twice changes nothing, as a Set keeps an id once.
 */
const link = ({ organisation, person }: SignedInCall, holderId: number, linkedIds: readonly number[]) => {
  const linked = organisation.links.get(holderId) ?? new Set()
  organisation.entry(holderId, person)
  // The ids are kept as numbers because a Set tells 5 from "5": removal later deletes by number
  // and would miss a text.
  for (const id of linkedIds) linked.add(Number(organisation.entry(id, person).id))
  organisation.links.set(holderId, linked)
  return null
}

/**
 * saveAll stores its events one after another, so those ahead of a refused one stay saved.
 * findById asks whether the id exists first, which makes an unknown id a null answer.
 */
export const eventOperations: Operations = {
  'event/saveIEvent': (call) => saveEvent(call, call.args.record('event')),

  'event/saveAll': (call) => call.args.records('events').map(({ event }) => saveEvent(call, event)),

  'event/findById': ({ organisation, args, person }) =>
    organisation.entries.has(args.number('id'))
      ? asEvent(organisation, organisation.entry(args.number('id'), person))
      : null,

  'event/getPrevious': (call) => previousEvent(call, call.args.number('userId')),

  'event/getPreviousWithMultipleUsers': (call) =>
    call.args.numbers('userIds').map((userId) => previousEvent(call, userId)),

  'event/findMostRecentDataWithCurrentEvents': mostRecentData,
  'event/findMostRecentProfileDataWithCurrentEvents': mostRecentData,

  'event/findSummariesForUser': (call) => {
    const { organisation, args, person } = call
    const userIds = [organisation.person(args.number('currentUser'), person).user.id]
    const limit = args.number('limit')
    const newestFirst = selectEntries(organisation.entries, {
      userIds,
      start: askedTime(call, 'start'),
      end: askedTime(call, 'end'),
    })
    // Pages are counted from the oldest entry, so the list is turned round before it is cut.
    const found = newestFirst.toReversed()
    // A negative limit means no limit. Offset 20 with limit 10 gives the entries at 20 to 29;
    // offset 20 with limit -1 gives everything from 20 on.
    const page = found.slice(args.number('offset'), limit < 0 ? undefined : args.number('offset') + limit)
    return page.map((entry) => summary(organisation, entry))
  },

  'event/getEventsOnForm': (call) =>
    selectEntries(call.organisation.entries, { formId: call.args.number('formId'), userIds: visibleUserIds(call) }).map(
      (entry) => asEvent(call.organisation, entry),
    ),

  'event/getEventsOnFormInTimeRange': (call) => entriesInTimeRange(call, visibleUserIds(call)),

  'event/getEventsForUsersOnFormInTimeRange': (call) => entriesInTimeRange(call, requestedUserIds(call)),

  'event/findEventsFor': ({ organisation, args, person }) => {
    const entry = organisation.entries.get(args.number('eventId'))
    const isVisible =
      entry && (person.role !== 'athlete' || args.numbers('availableUsers').includes(Number(entry.userId)))
    return isVisible ? [asEvent(organisation, entry)] : null
  },

  'event/findEventsThatCanBeLinkedAsRelatedEvents': ({ organisation, args, person }) => {
    const userIds = [organisation.person(args.number('userId'), person).user.id]
    const [start, end] = [readTime(args.text('start')), readTime(args.text('end'))]
    const found = selectEntries(organisation.entries, { formId: args.number('formId'), userIds, start, end })
    // The filter is built once and tried on each row; a single row that meets it is enough for the
    // entry to be listed.
    const meets = rowFilter(args.record('filters'))
    return found
      .filter(({ rows }) => Object.values(rows).some(meets))
      .map((entry) => asLinkedEvent(organisation, entry))
  },

  'event/getSummariesOfIncomingRelatedEvents': ({ organisation, args, person }) =>
    [...(organisation.links.get(args.number('formDataId')) ?? [])]
      .map((id) => organisation.entry(id, person))
      .toSorted((one, other) => Number(other.startTime) - Number(one.startTime))
      .map((entry) => asLinkedEvent(organisation, entry)),

  // The names of the arguments are spelt in two ways.
  'event/addRelationShip': (call) =>
    link(call, call.args.number('antecendentFormDataId'), [call.args.number('consequenceFormDataId')]),

  'event/addRelationShips': (call) =>
    link(call, call.args.number('antecendentFormDataId'), call.args.numbers('consequenceFormDataIds')),

  'event/removeRelationShips': ({ organisation, args, person }) => {
    const holder = organisation.entry(args.number('antecedentFormDataId'), person)
    // A holder without links and an id that was never linked are both passed over quietly, so a
    // removal can be repeated.
    for (const id of args.numbers('consequenceFormDataIds')) organisation.links.get(Number(holder.id))?.delete(id)
    return null
  },
}
