/*
 * Runs EmbeddedEvents against a filled form, a real EntryQueue and a doubled HTTP layer. Each test
 * changes the linked entries, then compares three things: the ids in the form, whether the form
 * counts as changed, and the relationship calls that went out. With a stored entry, changes become
 * notes in `queue.links`, and `tell()` sends those still waiting. With a new entry there is no id
 * to link to yet, so the calls wait until the save has given one.
 */
import { kelvoraAPI } from '@/api'
import type { EmbeddedEventValue } from '@/forms/engine'
import { entryOf, openViewModel, saveSettings } from '@/forms/engine/viewModel/formForTests'
import { fillForm } from '@/forms/entry/open/ReadyForm'
import { createRunner, emptySources } from '@/forms/entry/open/runnerForTests'
import { EntryQueue } from '@/offline'
import { answerRequests, sentRequests } from '@/platform/http/double'
import { CurrentStorage } from '@/storage'

import { EmbeddedEvents, idsOf } from './EmbeddedEvents'

/**
 * Only `Method` is listed in `fieldNames`, so it is the only value that a linked record may carry
 * over from its own form.
 */
const TREATMENTS = { name: 'Treatments', type: { type: 'FormRelatedEvent' }, formId: 105, fieldNames: ['Method'] }
const START = new Date(2027, 0, 10).getTime()
const DAY = 24 * 60 * 60 * 1000

/**
 * A higher `daysBack` makes an older record, which belongs further down. By default all share one
 * date, so sorting leaves them in the order they had.
 */
const record = (eventId: number, daysBack = 0): EmbeddedEventValue => ({
  eventId,
  eventDate: START - daysBack * DAY,
  userId: 1,
  enteredByName: 'Greta',
  values: { Method: 'Taping' },
})

/**
 * The start time becomes the record's date. `Notes` is there to be dropped, as the field doesn't
 * list it.
 */
const savedValues = (daysBack: number, Method = 'Massage') => ({
  __startTime: START - daysBack * DAY,
  __finishTime: START,
  Method,
  Notes: 'Not shown',
})

const by = { userId: 1, enteredByName: 'Martin' }

/** What the server was told of links, in short. */
const calls = () =>
  sentRequests.flatMap(({ path, body }) =>
    path.includes('RelationShip') ? [[path.split('/').at(-1), ...Object.values(Object(body))]] : [],
  )

// The list of requests and the answering function outlive a test, so both are set anew. Otherwise
// a refusal from one test would answer the next.
beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  sentRequests.length = 0
  answerRequests(() => ({ body: null }))
  jest.spyOn(console, 'warn').mockReturnValue()
})

/** The entry 42 with these linked ones, or a new entry. */
async function open(linked: EmbeddedEventValue[] | null, fields = [TREATMENTS]) {
  // Handed back to the test, which can thereby lose the connection after the form was opened.
  const offline = { isOfflineMode: false }
  const queue = new EntryQueue(new CurrentStorage())
  // Every field gets the same list, so one record can stand in several fields.
  const values = Object.fromEntries(fields.map(({ name }) => [name, linked]))
  const viewModel = openViewModel(fields, linked ? { savedEvent: entryOf(values, { id: 42 }) } : {})
  const ready = await fillForm(viewModel, createRunner((row) => row).runner, { ...emptySources, offline, queue })
  const events = new EmbeddedEvents(viewModel.selectedForm.formFields[0]!, ready)
  return { ...ready, events, offline, queue, linkedIds: () => idsOf(events.value) }
}

test('what changes in a stored entry is on the server at once, so nobody has to save it', async () => {
  const { events, form, linkedIds, queue } = await open([record(1), record(2), record(3)])
  // Against the linked 1, 2 and 3 this adds 8 and 9 and removes 1. The found records come first in
  // their own order, 9, 3, 8, and then 2, which was not among them. The removal is begun before
  // the addition, hence the order of the calls below.
  await events.linkSelected([2, 3, 8, 9], [record(9), record(3), record(8)])
  expect(linkedIds()).toEqual([9, 3, 8, 2])
  await events.unlinkEvent(3)
  events.takeSaved({ id: 5, values: savedValues(0) }, by)
  expect(form.dirty).toBe(false)
  await queue.links.tell()
  expect(calls()).toEqual([
    ['removeRelationShips', [1], 42],
    ['addRelationShips', [8, 9], 42],
    ['removeRelationShips', [3], 42],
    ['addRelationShips', [5], 42],
  ])
  expect(queue.links.notes).toEqual([])
})

test('a record made on its own form stands where its date belongs, with what the field shows of it', async () => {
  const { events, linkedIds } = await open([record(1, 1), record(2, 3)])
  events.takeSaved({ id: 5, values: savedValues(2) }, by)
  events.takeSaved({ id: 6, values: savedValues(3) }, by)
  // Record 6 has the same date as 2 and stays behind it, because it was appended and the sort is
  // stable.
  expect(linkedIds()).toEqual([1, 5, 2, 6])
  expect(events.value[1]).toEqual({ ...by, eventId: 5, eventDate: START - 2 * DAY, values: { Method: 'Massage' } })

  // Saved once more.
  events.takeSaved({ id: 6, values: savedValues(0, 'Exercises') }, by)
  // 6 was linked already, so its date and values are replaced and it moves to the front instead of
  // being listed twice.
  expect(linkedIds()).toEqual([6, 1, 5, 2])
  expect(events.value[0]).toMatchObject({ ...by, values: { Method: 'Exercises' } })
})

const refusal = { body: { __is_rpc_exception__: true, type: 'UnauthorizedAccessException', value: {} } }

test('a record that the server keeps linked comes back to its place', async () => {
  const { events, form, linkedIds } = await open([record(1), record(2), record(3)])
  answerRequests(({ path }) => (path.includes('RelationShip') ? refusal : { body: { value: { id: 1 } } }))
  // Not awaited yet: the record leaves the form synchronously, before the server has answered.
  // Only the refusal puts it back between 1 and 3.
  const unlinked = events.unlinkEvent(2)
  expect(linkedIds()).toEqual([1, 3])
  await expect(unlinked).rejects.toMatchObject({ type: 'KelvoraException' })
  expect(linkedIds()).toEqual([1, 2, 3])
  expect(form.dirty).toBe(false)
})

test('an unlinked record leaves every field that lists it', async () => {
  // `events` belongs to the first field alone, yet the second must lose the record too, or the
  // entry would still be listed there and be linked again.
  const { events, form } = await open([record(1), record(2)], [TREATMENTS, { ...TREATMENTS, name: 'Taped' }])
  await events.unlinkEvent(2)
  expect(form.values).toMatchObject({ Treatments: [record(1)], Taped: [record(1)] })
  expect(form.dirty).toBe(false)
})

test('what the server could not be told is told later, and what it never learned it needn’t forget', async () => {
  const { events, form, linkedIds, offline, queue } = await open([record(1), record(2)])
  offline.isOfflineMode = true
  await events.unlinkEvent(1)
  await events.linkSelected([2, 3, 4], [record(3), record(4)])
  await events.unlinkEvent(4)
  // 4 was linked and unlinked before anything was sent, so the two cancel out and it appears in no
  // call below.
  expect([linkedIds(), form.dirty, calls()]).toEqual([[3, 2], false, []])

  answerRequests(({ path }) => (path.endsWith('addRelationShips') ? { status: 500 } : { body: null }))
  await expect(queue.links.tell()).rejects.toMatchObject({ type: 'NotOkayResponse' })
  // Its answer alone may have been lost.
  await events.unlinkEvent(3)
  // The attempt to link 3 did go out, so the server may have it despite the status 500. That is
  // why its removal must still be sent, while the link itself is not sent again.
  answerRequests(() => ({ body: null }))
  await queue.links.tell()
  expect(calls()).toEqual([
    ['removeRelationShips', [1], 42],
    ['addRelationShips', [3], 42],
    ['removeRelationShips', [3], 42],
  ])
})

test('a new entry links its records once it is stored, also one that came while it was on its way', async () => {
  const { events, form, links, viewModel } = await open(null)
  await events.linkSelected([7], [record(7)])
  expect([form.dirty, calls()]).toEqual([true, []])
  answerRequests(() => ({ body: { id: '42' } }))
  const saved = viewModel.handleSave(form.values, saveSettings())
  // 8 arrives after `handleSave` was given the form's values and before it has ended.
  // `links.save()` must still include it, in one call with 7.
  events.takeSaved({ id: 8, values: savedValues(0) }, by)
  await saved
  await links.save()
  expect(calls()).toEqual([['addRelationShips', [7, 8], 42]])
})

test('what a new entry links is noted as soon as it is known to have arrived: the app may end before the save does', async () => {
  const { events, links, queue, viewModel } = await open(null)
  links.follow()
  await events.linkSelected([7], [record(7)])
  const { note } = viewModel.sentEntries
  // Stands in for the news that the entry arrived as 42, with neither `handleSave` nor
  // `links.save()` called. `links.follow()` has to come first, as it is what reacts to this.
  viewModel.sentEntries.note = { ...note, ids: new Map([[viewModel.userId, 42]]) }
  expect(queue.links.notes).toMatchObject([{ holderId: 42, linkedId: 7, isLinked: true }])
})
