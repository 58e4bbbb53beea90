import type { EventJSON, EventJSONValue } from '../../src/api/records.ts'
import { isRecord } from '../arguments.ts'
import { EVENT } from '../data/formBuilder.ts'
import type { Person } from '../data/people.ts'
import type { Organisation } from '../organisation.ts'
import { noAccess, RpcException } from '../refusals.ts'
import type { Operations, SignedInCall } from './call.ts'

const asEvent = (value: EventJSONValue): EventJSON => ({ type: 'event', value })

const isEntryValue = (value: unknown): value is EventJSONValue =>
  isRecord(value) && isRecord(value['rows']) && ['id', 'userId', 'formId'].every((name) => name in value)

export const requireEntryValue = (value: unknown): EventJSONValue => {
  if (isEntryValue(value)) return value
  throw new RpcException('IllegalArgumentException', 'An entry has rows, an id, a userId and a formId')
}

const save = ({ organisation, person }: SignedInCall, event: Record<string, unknown>): EventJSONValue => {
  if (event['type'] !== 'event') throw new RpcException('IllegalArgumentException', 'The type of an entry is "event"')
  if (!person.permissions.includes('Enter Data')) throw noAccess('entering data')
  const value = requireEntryValue(event['value'])
  organisation.person(Number(value.userId), person)
  organisation.form(EVENT, Number(value.formId), person)
  return organisation.store(organisation.entries, value)
}

/** The entries of some people on one form, newest first. */
export const entriesOn = (organisation: Organisation, formId: number, userIds: readonly number[]): EventJSONValue[] =>
  [...organisation.entries.values()]
    .filter((entry) => Number(entry.formId) === formId && userIds.includes(Number(entry.userId)))
    .toSorted((one, other) => Number(other.startTime) - Number(one.startTime))

const previous = (organisation: Organisation, asking: Person, userId: number, formId: number, today: number) => {
  organisation.person(userId, asking)
  const entry = entriesOn(organisation, formId, [userId]).find(({ startTime }) => Number(startTime) < today)
  return entry ? asEvent(entry) : null
}

export const eventOperations: Operations = {
  'event/saveIEvent': (call) => save(call, call.args.record('event')),

  'event/saveAll': (call) => call.args.records('events').map(({ event }) => save(call, isRecord(event) ? event : {})),

  'event/findById': ({ organisation, args, person }) => {
    const entry = organisation.entries.get(args.number('id'))
    if (!entry) return null
    organisation.person(Number(entry.userId), person)
    return asEvent(entry)
  },

  'event/getPrevious': ({ organisation, args, person }) =>
    previous(organisation, person, args.number('userId'), args.number('formId'), args.number('today')),

  'event/getPreviousWithMultipleUsers': ({ organisation, args, person }) =>
    args
      .numbers('userIds')
      .map((userId) => previous(organisation, person, userId, args.number('formId'), args.number('today'))),
}
