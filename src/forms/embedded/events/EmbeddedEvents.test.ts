import { kelvoraAPI } from '@/api'
import type { EmbeddedEventValue } from '@/forms/engine'
import { entryOf, openViewModel, saveSettings } from '@/forms/engine/viewModel/formForTests'
import { fillForm } from '@/forms/entry/open/ReadyForm'
import { createRunner, emptySources } from '@/forms/entry/open/runnerForTests'
import { answerRequests, sentRequests } from '@/platform/http/double'
import { waitingEntry } from '@/storage/entryForTests'

import { EmbeddedEvents, idsOf } from './EmbeddedEvents'

const TREATMENTS = { name: 'Treatments', type: { type: 'FormRelatedEvent' }, formId: 105, fieldNames: ['Method'] }
const START = new Date(2027, 0, 10).getTime()
const DAY = 24 * 60 * 60 * 1000

const record = (eventId: number, daysBack = 0): EmbeddedEventValue => ({
  eventId,
  eventDate: START - daysBack * DAY,
  userId: 1,
  enteredByName: 'Greta',
  values: { Method: 'Taping' },
})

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

beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  sentRequests.length = 0
  answerRequests(() => ({ body: null }))
  jest.spyOn(console, 'warn').mockReturnValue()
})

/** The entry 42 with these linked ones, or a new entry. */
async function open(linked: EmbeddedEventValue[] | null) {
  const offline = { isOfflineMode: false }
  const viewModel = openViewModel(
    [TREATMENTS],
    linked ? { savedEvent: entryOf({ Treatments: linked }, { id: 42 }) } : {},
  )
  const ready = await fillForm(viewModel, createRunner((row) => row).runner, { ...emptySources, offline })
  const events = new EmbeddedEvents(viewModel.selectedForm.formFields[0]!, ready)
  return { ...ready, events, offline, linkedIds: () => idsOf(events.value) }
}

test('what changes in a stored entry is on the server at once, so nobody has to save it', async () => {
  const { events, form, linkedIds } = await open([record(1), record(2), record(3)])
  await events.linkSelected([2, 3, 8, 9], [record(9), record(3), record(8)])
  expect(linkedIds()).toEqual([9, 3, 8, 2])
  await events.unlinkEvent(3)
  await events.addSaved({ id: 5, values: savedValues(0) }, by)
  expect(calls()).toEqual([
    ['removeRelationShips', [1], 42],
    ['addRelationShips', [8, 9], 42],
    ['removeRelationShips', [3], 42],
    ['addRelationShip', 5, 42],
  ])
  expect(form.dirty).toBe(false)
})

test('a record made on its own form stands where its date belongs, with what the field shows of it', async () => {
  const { events, linkedIds } = await open([record(1, 1), record(2, 3)])
  await events.addSaved({ id: 5, values: savedValues(2) }, by)
  await events.addSaved({ id: 6, values: savedValues(3) }, by)
  expect(linkedIds()).toEqual([1, 5, 2, 6])
  expect(events.value[1]).toEqual({ ...by, eventId: 5, eventDate: START - 2 * DAY, values: { Method: 'Massage' } })

  events.updateSaved({ id: 6, values: savedValues(0, 'Exercises') })
  expect(linkedIds()).toEqual([6, 1, 5, 2])
  expect(events.value[0]).toMatchObject({ ...by, values: { Method: 'Exercises' } })
})

test('a record that the server keeps linked comes back to its place', async () => {
  const { events, linkedIds } = await open([record(1), record(2), record(3)])
  answerRequests(() => ({ status: 500 }))
  const unlinked = events.unlinkEvent(2)
  expect(linkedIds()).toEqual([1, 3])
  await expect(unlinked).rejects.toMatchObject({ type: 'NotOkayResponse' })
  expect(linkedIds()).toEqual([1, 2, 3])
})

test('an unlinked record leaves every field that lists it: the next save would link it again', async () => {
  const fields = [TREATMENTS, { ...TREATMENTS, name: 'Taped' }]
  const values = { Treatments: [record(1), record(2)], Taped: [record(2)] }
  const viewModel = openViewModel(fields, { savedEvent: entryOf(values, { id: 42 }) })
  const { form, links, ...ready } = await fillForm(viewModel, createRunner((row) => row).runner, emptySources)
  const events = new EmbeddedEvents(viewModel.selectedForm.formFields[0]!, { form, links, ...ready })
  await events.unlinkEvent(2)
  expect(form.dirty).toBe(false)
  await links.save(form.values)
  expect(calls()).toEqual([['removeRelationShips', [2], 42]])

  answerRequests(() => ({ status: 500 }))
  await expect(events.unlinkEvent(1)).rejects.toMatchObject({ type: 'NotOkayResponse' })
  expect(form.values).toMatchObject({ Treatments: [record(1)], Taped: [] })
})

test('without a connection the next save tells the server, and again if that fails', async () => {
  const { events, form, links, offline } = await open([record(1), record(2)])
  offline.isOfflineMode = true
  await events.unlinkEvent(1)
  await events.linkSelected([2, 3], [record(3)])
  expect(calls()).toEqual([])
  expect(form.dirty).toBe(true)

  offline.isOfflineMode = false
  answerRequests(({ path }) => (path.endsWith('addRelationShips') ? { status: 500 } : { body: null }))
  await expect(links.save(form.values)).rejects.toMatchObject({ type: 'NotOkayResponse' })
  answerRequests(() => ({ body: null }))
  await links.save(form.values)
  await links.save(form.values)
  expect(calls()).toEqual([
    ['removeRelationShips', [1], 42],
    ['addRelationShips', [3], 42],
    ['addRelationShips', [3], 42],
  ])
})

test('an entry in the queue takes its links along, also those that cannot be shown here', async () => {
  const viewModel = openViewModel([TREATMENTS], {
    params: { isOfflineEntry: true, eventId: 1000 },
    savedEvent: entryOf({ Treatments: [record(1), record(2)] }),
  })
  const queued = { ...waitingEntry, id: 1000, embeddedEventIds: [1, 2, 3] }
  const queue = {
    copies: emptySources.queue.copies,
    find: () => undefined,
    getQueueItemFromId: (id: number | string) => (id === 1000 ? queued : undefined),
  }
  const ready = await fillForm(viewModel, createRunner((row) => row).runner, { ...emptySources, queue })
  const events = new EmbeddedEvents(viewModel.selectedForm.formFields[0]!, ready)
  await events.unlinkEvent(1)
  expect(ready.links.withHidden(idsOf(events.value))).toEqual([2, 3])
  expect(calls()).toEqual([])
  expect(ready.form.dirty).toBe(true)
})

test('a new entry links its records once it is stored', async () => {
  const { events, form, links, viewModel } = await open(null)
  await events.linkSelected([7], [record(7)])
  expect(calls()).toEqual([])
  answerRequests(() => ({ body: { id: '42' } }))
  await viewModel.handleSave(form.values, saveSettings())
  await links.save(form.values)
  expect(calls()).toEqual([['addRelationShips', [7], 42]])
})
