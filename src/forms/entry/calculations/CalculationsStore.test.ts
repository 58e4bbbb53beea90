/*
 * Runs the real CalculationsStore on real form view models, with doubles for its two partners: the
 * server answers through answerRequests, and the engine answers only when a test calls answer. A
 * run first asks the server for earlier entries, if the form needs them, and then the engine. Most
 * tests therefore start a run without awaiting it, let it settle, look at what was asked, and then
 * answer.
 */
import { kelvoraAPI } from '@/api'
import { createFormViewModel, EventForm, type FormViewModel, klFormToSimpleJSON, toKLJSON } from '@/forms/engine'
import { answerRequests, sentRequests } from '@/platform/http/double'

import type { CalculationRequest } from './calculationRequest'
import { CalculationsStore } from './CalculationsStore'

const calculation = { name: 'Load', formItemType: 'Calculation', properties: { equation: 'Minutes * 2' } }
/** The newest value of another form, which the server alone knows. */
const linked = { name: 'Last weight', formItemType: 'Linked Value', formId: 108 }
const people = [7, 8].map((id) => ({ id, username: `athlete${id}` }))

/**
 * By default the form has a calculated field and a linked one, so a run needs both the engine and
 * the server. Passing other fields switches either need off.
 */
async function openForm({ fields = [calculation, linked] as object[], isGroupEntry = false } = {}) {
  const formSchema = {
    id: 12,
    name: 'Training',
    children: [{ children: [{ children: fields.map((value) => ({ value })) }] }],
  }
  const form = await createFormViewModel({
    formSchema,
    eventFormModel: new EventForm(klFormToSimpleJSON(formSchema)),
    eventIsAboutUser: people[0],
    user: people[0],
    userId: 7,
    userIds: isGroupEntry ? [7, 8] : null,
    enteredById: 7,
    formId: 12,
    applicationId: 5,
    restrictionPolicies: [],
    isGroupEntry,
    isOfflineEntry: true,
  })
  // In a group entry the store finds the athlete by position in this list, so index 1 is the
  // athlete with id 8.
  form.setMultipleUsersDetails(people)
  return form
}

/** Each request to the engine waits for the answer that the test gives. */
function openStore({ isOfflineMode = false } = {}) {
  // Requests stand in the order in which the engine was asked. An answer is the text that the
  // store parses, and an empty one counts as no values.
  const requests: { request: CalculationRequest; answer: (message: string) => void }[] = []
  const store = new CalculationsStore({
    engine: { problems: {}, calculate: (request) => new Promise((answer) => requests.push({ request, answer })) },
    user: {
      user: null,
      applicationId: 5,
      permissions: ['Enter Data'],
      isAthlete: true,
      isCoach: false,
      isAdmin: false,
    },
    accounts: { currentAccount: { timezoneOffset: 1000 } },
    offline: { isOfflineMode },
  })
  return { store, requests }
}

/**
 * A timer fires after the promise callbacks already waiting, which gives a run time to get as far
 * as the engine.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

const entryIn = (form: FormViewModel) => toKLJSON({ event: form.draftEvent, formFields: form.selectedForm.formFields })

beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  // The list is shared by all tests, so it is emptied in place.
  sentRequests.length = 0
  answerRequests(() => ({ body: { 7: {} } }))
  jest.spyOn(console, 'warn').mockImplementation()
})

it('hands over the form, the entry and what the server knows, and reads the answer', async () => {
  const { store, requests } = openStore()
  const form = await openForm()
  const entry = entryIn(form)
  // Awaiting the run here would hang, since it ends only with the answer given below.
  const result = store.runCalculations(form, entry)
  await settled()
  // The account's offset of 1000 is added to the start time, which is why `today` differs from it.
  expect(sentRequests).toMatchObject([
    {
      path: '/site/api/v2/event/findMostRecentDataWithCurrentEvents',
      body: { userIds: [7], formId: 12, today: form.draftEvent.startTime.getTime() + 1000, currentEvents: [entry] },
    },
  ])
  expect(requests[0]?.request).toMatchObject({
    userEventIsAbout: { id: 7 },
    entry: entry.value,
    aggregateData: { 7: {} },
  })
  requests[0]?.answer('{"rows":{"0":{"Load":"2.0"}}}')
  expect(await result).toEqual({ value: { rows: { 0: { Load: '2.0' } } } })
})

it('shows only a run that takes a while', async () => {
  const { store, requests } = openStore({ isOfflineMode: true })
  const form = await openForm()
  jest.useFakeTimers()
  const result = store.runCalculations(form, entryIn(form))
  // One millisecond short of the 200 after which a run shows.
  await jest.advanceTimersByTimeAsync(199)
  expect(store.isCalculating).toBe(false)
  await jest.advanceTimersByTimeAsync(1)
  expect(store.isCalculating).toBe(true)
  requests[0]?.answer('')
  await result
  expect(store.isCalculating).toBe(false)
  jest.useRealTimers()
})

it('lets a save wait for every run and for what is done with its result', async () => {
  const { store, requests } = openStore({ isOfflineMode: true })
  const form = await openForm()
  const merged: unknown[] = []
  const run = async () => merged.push(await store.runCalculations(form, entryIn(form)))
  // Each run is registered before its first await, so both are known when whenFinished is called
  // on the next lines.
  const runs = [run(), run()]
  let isSaved = false
  const save = store.whenFinished().then(() => {
    isSaved = true
    return merged.length
  })
  await settled()
  // The later run ends first, and the save still has to wait for the other.
  requests[1]?.answer('')
  await settled()
  expect(isSaved).toBe(false)
  requests[0]?.answer('{}')
  // The count is 2 only if both results were merged before the save went on, which is why
  // whenFinished lets one more timer pass after the last run.
  expect(await save).toBe(2)
  await Promise.all(runs)
  expect(sentRequests).toEqual([])
})

it('asks nobody when a form has nothing to calculate', async () => {
  const { store, requests } = openStore()
  const form = await openForm({ fields: [{ name: 'Minutes', formItemType: 'Number' }] })
  // With no field to calculate, the run returns an empty result before it asks for anything.
  expect(await store.runCalculations(form, entryIn(form))).toEqual({})
  expect([...requests, ...sentRequests]).toEqual([])
})

it('asks the engine alone for a form that looks back to no other entry', async () => {
  const { store, requests } = openStore()
  // Without the linked field nothing looks back, so the server is left out although the app is
  // online.
  const form = await openForm({ fields: [calculation] })
  void store.runCalculations(form, entryIn(form))
  await settled()
  expect(requests).toHaveLength(1)
  expect(sentRequests).toEqual([])
})

it('goes on without earlier entries when the server fails, and says so', async () => {
  const { store, requests } = openStore()
  answerRequests(() => ({ status: 500 }))
  const form = await openForm()
  const result = store.runCalculations(form, entryIn(form))
  await settled()
  expect(requests[0]?.request.aggregateData).toEqual({})
  requests[0]?.answer('{"rows":{}}')
  // The values and the failure come together: what could be calculated is kept, and the caller
  // still learns that earlier entries were not read.
  expect(await result).toMatchObject({ value: { rows: {} }, failure: { type: 'NotOkayResponse' } })
})

it('calculates each athlete of a group entry with their own record', async () => {
  const { store, requests } = openStore()
  const form = await openForm({ isGroupEntry: true })
  const entries = [entryIn(form), entryIn(form)]
  void store.runCalculations(form, entryIn(form), 1, entries)
  await settled()
  // One request covers both athletes and carries both of their entries, though only the second is
  // being calculated.
  expect(sentRequests).toMatchObject([{ body: { userIds: [7, 8], currentEvents: entries } }])
  expect(requests[0]?.request.userEventIsAbout).toBe(people[1])
  // Nobody stands at index 2. The error thrown for that comes back as a failure, because a run
  // never rejects.
  expect(await store.runCalculations(form, entryIn(form), 2)).toHaveProperty('failure')
})

it('calculates the others of a group with their earlier entries once somebody has left', async () => {
  // The server double refuses every request except one for athlete 7 alone, so asking for 7 and 8
  // together fails.
  const refusal = { __is_rpc_exception__: true, type: 'UnauthorizedAccessException', value: {} }
  answerRequests(({ body }) => ({
    body: JSON.stringify(body).includes('"userIds":[7]') ? { 7: { events: {} } } : refusal,
  }))
  const { store, requests } = openStore()
  const form = await openForm({ isGroupEntry: true })
  const result = store.runCalculations(form, entryIn(form), 0)
  // Longer than `settled`, as more than one request has to come and go before the engine is asked.
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(requests[0]?.request.aggregateData).toEqual({ 7: { events: {} } })
  requests[0]?.answer('{"rows":{}}')
  // The refusal does not reach the result, because athlete 7's own entries did arrive.
  expect((await result).failure).toBeUndefined()
})

// The two cases differ in the last row of By, the one that `lastvalue` takes. When it is empty,
// the reference to the author disappears from the formula; when it is filled, the formula stays as
// it was.
it.each([
  [['Ida', ''], 'join(, "!")'],
  [['Ida', 'Ben'], 'join(Last (author), "!")'],
])('takes an unknown author out of formulas: %j', async (authors, equation) => {
  const { store, requests } = openStore({ isOfflineMode: true })
  const byAuthor = { equation: 'By', 'equation-aggregate': 'lastvalue' }
  const form = await openForm({
    fields: [
      { name: 'By', formItemType: 'Entered By', multipleRecords: true },
      { name: 'Last (author)', formItemType: 'Text Calculation', properties: byAuthor },
      { name: 'Praise', formItemType: 'Text Calculation', properties: { equation: 'join(Last (author), "!")' } },
    ],
  })
  form.draftEvent.setValues({ values: { By: authors } })
  void store.runCalculations(form, entryIn(form))
  await settled()
  expect(JSON.stringify(requests[0]?.request.eventForm)).toContain(JSON.stringify(equation))
  // The change is made for the engine's eventForm only. The form's own schema, which goes along as
  // formSchema, keeps its formula.
  expect(JSON.stringify(form.rawFormOriginalSchema)).toContain('join(Last (author)')
})
