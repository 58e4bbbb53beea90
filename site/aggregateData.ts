import type { AggregateData } from '../engine/aggregateData.ts'
import { isRecord } from './arguments.ts'
import { fieldsOf } from './data/formBuilder.ts'
import { hasHistoryFields } from './historyFields.ts'
import type { SignedInCall } from './operations/call.ts'

/** Of another form only the newest value counts. */
const MOST_LINKED_ENTRIES = 28

/**
 * What the calculation engine needs besides the open entry: each person's entries before it, of the form itself if it
 * has fields about the past, and of those forms that its linked fields name. Such a field has the linked form as its `formId` and that form's field as
 * its property "linkedvalue-fieldname". The app hands the reply over unread.
 */
export const mostRecentData = ({ organisation, args, person }: SignedInCall): AggregateData => {
  const formId = args.number('formId')
  const form = organisation.forms.find(({ schema }) => schema.id === formId)
  const linkedIds = form ? fieldsOf(form).flatMap((field) => Number(field['formId']) || []) : []
  const today = args.number('today') - (organisation.description.timezoneOffset ?? 0)
  const openEntries = new Set(args.records('currentEvents').map(({ value }) => isRecord(value) && Number(value['id'])))

  const newestOf = (shelf: typeof organisation.entries, userId: number, before: number) => {
    const entries = [...shelf.values()]
      .filter((entry) => Number(entry.userId) === userId && !openEntries.has(Number(entry.id)))
      .filter(({ startTime }) => !(Number(startTime) > before))
      .toSorted((one, other) => Number(one.startTime) - Number(other.startTime))
    const rowsOf = (id: number) => entries.filter((entry) => Number(entry.formId) === id).map(({ rows }) => rows)
    const linked = linkedIds.map((id) => [id, rowsOf(id).slice(-MOST_LINKED_ENTRIES)])
    return Object.fromEntries(form && hasHistoryFields(form) ? [...linked, [formId, rowsOf(formId)]] : linked)
  }

  return Object.fromEntries(
    args.numbers('userIds').map((userId) => {
      organisation.person(userId, person)
      const events = newestOf(organisation.entries, userId, today)
      // A profile tells how things are, whenever it was written.
      return [userId, { events, profiles: newestOf(organisation.profiles, userId, Infinity) }]
    }),
  )
}
