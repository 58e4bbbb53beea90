/*
 * Runs open forms against a demonstration server: loading, the turn of the day, saving, locks,
 * lost answers, and entries left unfinished or waiting on the device. One helper signs a user in
 * and builds the form, a second also loads it, and a third starts a save and tells how it ended.
 * The site is started once for all tests, so what one stores can still be there for the next. The
 * queue in emptySources is shared as well, and the tests that fill it put it back. Server faults
 * are ordered just before the requests they are meant for.
 */
import { addDays } from 'date-fns'
import { runInAction, when } from 'mobx'

import { type EventJSON, FormType, IEventService, IPersonService } from '@/api'
import { escapedName, getFormattedEventData } from '@/forms/engine'
import { sentRequests } from '@/platform/http/double'
import { changeAppState } from '@/platform/lifecycle/double'
import { accountStorage, type OfflineQueueEntry } from '@/storage'
import { waitingEntry } from '@/storage/entryForTests'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../../../tests/demonstrationSite'
import { FormsStore } from '../lists/FormsStore'
import { askAtOnce } from './askAtOnce'
import type { FormRequest } from './formRequest'
import { OpenForm } from './OpenForm'
import { createRunner, emptySources } from './runnerForTests'
import type { SaveOptionKey } from './saving/saveOptions'
import { keepUnfinished } from './unfinished'

let site: Awaited<ReturnType<typeof startDemonstrationSite>>

beforeAll(async () => {
  site = await startDemonstrationSite()
})

afterAll(() => site.close())

/** They follow the clock, which would keep the run from ending. */
const openForms: OpenForm[] = []

// Taking the forms out of the array leaves it empty for the next test. Some tests close their form
// themselves, so close has to bear a second call.
afterEach(() => openForms.splice(0).forEach((openForm) => openForm.close()))

/**
 * Leaves the form unloaded, so that a test can start the loading itself and change something while
 * it is under way.
 */
async function prepare(
  username: string,
  request: Pick<FormRequest, 'formId'> & Partial<FormRequest>,
  isOfflineMode = false,
) {
  const { restrictionPolicyIds = [], applicationId = 0, ...user } = await signInToDemonstrationSite(username)
  // The store of forms has no parts and is never started, so it adds no requests of its own to
  // those that the tests count.
  const sources = {
    ...emptySources,
    user: { ...emptySources.user, ...user, restrictionPolicies: restrictionPolicyIds, applicationId },
    offline: { isOfflineMode },
    forms: new FormsStore(null),
  }
  const { runner } = createRunner(() => ({}))
  // The request is spread last: a test can replace the defaults, for example with a profile form
  // or an entry that waits here.
  const openForm = new OpenForm(
    { formType: FormType.EVENT, formIsReadOnly: false, isOfflineEntry: false, ...request },
    sources,
    runner,
  )
  openForms.push(openForm)
  return { openForm, user: user.user }
}

async function open(...form: Parameters<typeof prepare>) {
  const { openForm, user } = await prepare(...form)
  const names: string[] = []
  // Loading doesn't reject when something can't be had. The reason is then in the form's failure,
  // which is where the tests look for it.
  await openForm.load((name) => names.push(name))
  return { openForm, names, user }
}

const DAILY_WELLNESS = 101
const INJURY_REPORT = 104
const COMPETITION_RESULT = 107
const BODY_MEASUREMENTS = 108
const PHYSIO_NOTE = 112

/** Without the colours, for which nobody waits. */
const asked = () =>
  sentRequests
    .map(({ path }) => path.replace('/northside/api/v2/', ''))
    .filter((name) => name !== 'performancestandard/get')

// The request names no user, so the signed-in one has to be filled in. A weight above 30 can't
// come from a blank field; it must be taken over from an earlier entry.
test('a new entry is about the signed-in user and starts from their last one', async () => {
  const { openForm, names, user } = await open('maya.thornton', { formId: DAILY_WELLNESS })
  expect(names).toEqual(['Daily Wellness'])
  expect(openForm.viewModel?.userDetails?.id).toBe(user.id)
  expect(openForm.ready?.form.values[escapedName('Body Weight (kg)')]).toBeGreaterThan(30)
  expect(openForm.isPreview).toBe(false)
})

test.each([
  ['somebody comes back to it', () => changeAppState('active')],
  ['has begun, where the app stays open', () => jest.advanceTimersByTime(60_000)],
])('a form that was left open overnight, untouched, is about the day that %s', async (_, pass) => {
  const [evening, tomorrow] = [new Date(), addDays(new Date(), 1)]
  // Timeouts and immediates stay real, or the exchange with the site would stand still. The date
  // and intervals are faked, so advancing by 60000 ms fires what the form repeats by the minute.
  jest.useFakeTimers({ now: evening, doNotFake: ['setImmediate', 'setTimeout', 'nextTick', 'queueMicrotask'] })
  const competition = escapedName('Competition Date')
  const { openForm } = await open('maya.thornton', { formId: COMPETITION_RESULT })
  const { form } = openForm.ready!
  const shownDays = () => ['__startTime', competition].map((key) => new Date(Number(form.valueAt(key))).getDate())
  expect(shownDays()).toEqual([evening.getDate(), evening.getDate()])
  // Setting the clock fires no timers. The form learns of the new day only through the step that
  // follows.
  jest.setSystemTime(tomorrow)
  pass()
  expect(shownDays()).toEqual([tomorrow.getDate(), tomorrow.getDate()])
  // Gives whatever follows from the new day a turn to run. The moved dates must not count as a
  // change by the user, or leaving the form would look like losing work.
  await new Promise(setImmediate)
  expect(form.dirty).toBe(false)

  // Something typed ties the form to its day: the clock goes on to a third day, and both dates
  // stay on the second.
  form.handleChange('City', 'Northport')
  jest.setSystemTime(addDays(tomorrow, 1))
  pass()
  expect(shownDays()).toEqual([tomorrow.getDate(), tomorrow.getDate()])
  // Some entries of a group can be stored, and others not.
  form.handleReset()
  // After the reset nothing typed holds the day any more. The noted id 7 has to do it alone, since
  // an entry that is already stored must not move to another day.
  const { sentEntries, userId } = openForm.viewModel!
  sentEntries.note = { ...sentEntries.note, ids: new Map([[userId, 7]]) }
  pass()
  expect(shownDays()).toEqual([tomorrow.getDate(), tomorrow.getDate()])
  openForm.close()
  jest.useRealTimers()
})

test('the next day begins with the form as it is by then', async () => {
  const [evening, tomorrow] = [new Date(), addDays(new Date(), 1)]
  jest.useFakeTimers({ now: evening, doNotFake: ['setImmediate', 'setTimeout', 'nextTick', 'queueMicrotask'] })
  const { openForm } = await open('maya.thornton', { formId: DAILY_WELLNESS })
  // The field is added after the form has opened, so it can only show up if the form is fetched
  // again.
  await site.control('form', { id: DAILY_WELLNESS, newField: 'Mood' })
  jest.setSystemTime(tomorrow)
  changeAppState('active')
  // Reads the view model through the open form each time, because a form that begins anew may have
  // another one. If the field never comes, the wait ends with the test's time limit.
  const hasNewField = () => openForm.viewModel?.selectedForm.names.has('Mood') ?? false
  await expect(when(hasNewField)).resolves.toBeUndefined()
  openForm.close()
  jest.useRealTimers()
})

// The number is how often the request for the form fails during the save: with 0 it succeeds, with
// 1 it gets a 503 once.
test.each([
  ['moves to the form as it is now', 0],
  ['keeps what others have entered in a new field, when the form cannot be had', 1],
])('a correction %s', async (_, times) => {
  await signInToDemonstrationSite('maya.thornton')
  // The first run adds a field to this form and the second must start without it. The user and the
  // entry below come from the sign-in after the reset.
  await site.control('reset', {})
  const { user } = await signInToDemonstrationSite('maya.thornton')
  const [entry] = (await IEventService.getEventsOnForm(BODY_MEASUREMENTS)) ?? []
  const id = Number(entry?.value.id)
  const { openForm } = await open('maya.thornton', { formId: BODY_MEASUREMENTS, eventId: id, userId: user.id })
  await site.control('form', { id: BODY_MEASUREMENTS, newField: 'Mood' })
  // Stands for a correction by somebody else while the form is open. Spreading the row keeps its
  // other values, so that only Mood is new.
  const rows = { ...entry!.value.rows, 0: { ...entry!.value.rows[0], Mood: 'Good' } }
  await IEventService.saveIEvent({ ...entry!, value: { ...entry!.value, rows } })
  openForm.ready?.form.handleChange('Remark', 'New scale')
  jest.spyOn(console, 'warn').mockImplementation()
  await site.control('fault', { operation: `api/v2/form/0/${BODY_MEASUREMENTS}`, status: 503, times })
  void openForm.save()
  await when(() => openForm.saving?.phase === 'saved')
  const stored = await IEventService.findById(id)
  expect(stored?.value.rows[0]).toMatchObject({ Mood: 'Good', Remark: 'New scale' })
  // The server has both values in either case. On the screen, Mood can be expected only where the
  // new form was fetched; otherwise the old form stays, with the remark typed into it.
  expect(openForm.ready?.form.all).toMatchObject(times === 0 ? { Mood: 'Good' } : { Remark: 'New scale' })
})

test('all that needs only ids is asked for at once, in its order, and for a closed form nothing more is', async () => {
  await signInToDemonstrationSite('martin.osei')
  const [report] = (await IEventService.getEventsOnForm(INJURY_REPORT)) ?? []
  const { openForm } = await prepare('martin.osei', { formId: INJURY_REPORT, eventId: Number(report?.value.id) })
  // Empties the shared array in place, after the sign-in and the search for the report, whose
  // requests would otherwise be counted.
  sentRequests.length = 0
  const isLoaded = openForm.load()
  // One turn of the event loop is enough for the first requests to go out, but the load is not
  // over yet.
  await new Promise(setImmediate)
  const first = [`form/0/${INJURY_REPORT}`, `event/${String(report?.value.id)}`, `translation/form/0/${INJURY_REPORT}`]
  expect(asked()).toEqual(first)
  openForm.close()
  await isLoaded
  // The answers still arrive after closing, but must lead to no further request, and the form must
  // not become ready.
  expect(asked()).toEqual(first)
  expect(openForm.ready).toBeNull()
})

test('what fails before it is needed is told once it is', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const unheard = jest.fn()
  process.on('unhandledRejection', unheard)
  // The form's answer is held back by 100 ms, so the request for the previous entry fails while
  // nobody waits for it yet. Without a handler from the start, Node would report that as an
  // unhandled rejection, although the failure is told properly later.
  await site.control('fault', { operation: `api/v2/form/0/${DAILY_WELLNESS}`, replyDelay: 100, times: 1 })
  await site.control('fault', { operation: 'event/getPrevious', status: 500, times: 1 })
  const { openForm } = await open('maya.thornton', { formId: DAILY_WELLNESS })
  expect(openForm.failure).toMatchObject({ type: 'NotOkayResponse' })
  expect(unheard).not.toHaveBeenCalled()
  process.off('unhandledRejection', unheard)
})

test('an entry that cannot be read is no blank one: it says so, and can be tried again', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  // Only the first call is rejected; after that the spy passes calls on to the real method. The
  // second load therefore reads the entry from the site, which makes two calls in all.
  const findById = jest.spyOn(IEventService, 'findById').mockRejectedValueOnce({ type: 'NoResponse' })
  await signInToDemonstrationSite('martin.osei')
  const [last] = (await IEventService.getEventsOnForm(DAILY_WELLNESS)) ?? []
  const { openForm } = await open('martin.osei', { formId: DAILY_WELLNESS, eventId: Number(last?.value.id) })
  // Nothing is ready and the form is a preview, so nobody can fill in a blank form in place of the
  // entry and save that.
  expect(openForm).toMatchObject({ ready: null, failure: { type: 'NoResponse' }, isPreview: true })

  await openForm.load()
  expect(openForm.failure).toBeNull()
  // Whoever opens somebody else's entry from a link goes on with that person.
  expect(openForm.viewModel?.userDetails?.id).toBe(Number(last?.value.userId))
  expect(findById).toHaveBeenCalledTimes(2)
})

test('what was left of an entry that has been sent since is no new one, also where that entry can not be had', async () => {
  const { openForm } = await open('maya.thornton', { formId: DAILY_WELLNESS })
  const account = accountStorage(1)
  const key = 'unfinished/1'
  const leave = keepUnfinished(openForm.ready!, openForm.request, account, key)
  openForm.ready!.form.handleChange('Comments', 'Sore')
  leave(false)
  const { queue } = emptySources
  // The entry has been sent: its data is gone from the queue, and only the server's id 999 is
  // left. The request below still uses the id it had here, so the form has to find the way from
  // one to the other. Taken for a new entry, it would be stored twice.
  const sent = { ...waitingEntry, formId: DAILY_WELLNESS, synced: true, eventId: 999, data: null }
  runInAction(() => Object.assign(queue, { account, queue: [sent] }))
  const request = { formId: DAILY_WELLNESS, eventId: sent.id, isOfflineEntry: true, unfinishedKey: key } as const
  const { viewModel } = (await open('maya.thornton', request)).openForm
  // The shared queue is emptied before the check, so that a failing check leaves nothing behind
  // for the tests after it.
  runInAction(() => Object.assign(queue, { account: null, queue: [] }))
  expect(viewModel?.savedEvent?.id).toBe(999)
})

test('what was left of an entry that never came to wait here is still a new one', async () => {
  const { openForm } = await open('maya.thornton', { formId: PHYSIO_NOTE })
  const account = accountStorage(1)
  const key = 'unfinished/1'
  const leave = keepUnfinished(openForm.ready!, openForm.request, account, key)
  openForm.ready!.form.handleChange('Findings', 'Sore')
  // The form believes that it waits under 5000, but no such entry is put into the queue. When
  // reopened it must drop that id; otherwise it would refer to an entry that doesn't exist.
  openForm.viewModel!.setQueueId(5000)
  leave(false)
  const { queue } = emptySources
  runInAction(() => Object.assign(queue, { account }))
  const request = { formId: PHYSIO_NOTE, eventId: 5000, isOfflineEntry: true, unfinishedKey: key } as const
  const { viewModel } = (await open('maya.thornton', request)).openForm
  runInAction(() => Object.assign(queue, { account: null }))
  expect(viewModel).toMatchObject({ isNewEvent: true, queueId: null })
})

test('an entry that is sent while its form opens shows what waited here', async () => {
  const { viewModel } = (await open('maya.thornton', { formId: PHYSIO_NOTE })).openForm
  const { draftEvent, rawFormOriginalSchema } = viewModel!
  const data = JSON.stringify(draftEvent.with({ values: { Findings: 'Sore' } }))
  const waiting = { ...waitingEntry, formId: PHYSIO_NOTE, formSchema: JSON.stringify(rawFormOriginalSchema), data }
  const { queue } = emptySources
  const keep = (entry: OfflineQueueEntry) => runInAction(() => Object.assign(queue, { queue: [entry] }))
  keep(waiting)
  const request = { formId: PHYSIO_NOTE, eventId: waiting.id, isOfflineEntry: true }
  // Only prepared here, because the entry has to change between the start of the loading and its
  // end.
  const { openForm } = await prepare('maya.thornton', request)
  const opening = openForm.load()
  await new Promise(setImmediate)
  // The same entry is now sent and has lost its data. The text can be shown only if it was read
  // from the queue before this moment.
  keep({ ...waiting, synced: true, eventId: 999, data: null })
  await opening
  runInAction(() => Object.assign(queue, { queue: [] }))
  expect(openForm.ready?.form.valueAt('Findings')).toBe('Sore')
})

const ATHLETE_PROFILE = 201

/** Tells how the save ends. */
async function save({ saving }: OpenForm, option: SaveOptionKey = 'saveAndClose') {
  // The save is followed by its phase, not by its promise. A phase of null counts as the end only
  // with an outcome, so a second save has to change its phase or clear the last outcome at once;
  // otherwise this would give the earlier result.
  void saving?.save(option)
  await when(() => saving?.phase === 'saved' || (saving?.phase === null && saving.outcome !== null))
  return saving?.phase ?? saving?.outcome?.name
}

test('who saves a profile keeps what somebody else has changed in it meanwhile', async () => {
  const profile = { formId: ATHLETE_PROFILE, formType: FormType.PROFILE, userId: 11 }
  const { openForm: coachs } = await open('martin.osei', profile)
  // Both have the profile open before either saves, so the coach's form still holds the old
  // nickname. Saving it must send only the height as a change.
  const { openForm: own } = await open('maya.thornton', profile)
  own.ready?.form.handleChange('Nickname', 'Mai')
  expect(await save(own)).toBe('saved')
  const height = escapedName('Height (cm)')
  coachs.ready?.form.handleChange(height, '171')
  expect(await save(coachs)).toBe('saved')
  const { openForm: reopened } = await open('maya.thornton', profile)
  expect(reopened.ready?.form.values).toMatchObject({ [height]: 171, Nickname: 'Mai' })
})

/** An entry that can be changed, with something typed into it. */
async function changeStored() {
  await signInToDemonstrationSite('martin.osei')
  const entries = (await IEventService.getEventsOnForm(DAILY_WELLNESS)) ?? []
  // Looks for an unlocked entry each time, since the tests below lock the ones they are given.
  const value = entries.find((entry) => !entry.value.locked)!.value
  const { openForm } = await open('martin.osei', { formId: DAILY_WELLNESS, eventId: Number(value.id) })
  openForm.ready?.form.handleChange('Comments', 'Late')
  return { openForm, value }
}

test.each([
  ['while it was open', false],
  ['after a save had failed', true],
])('an entry that somebody else has locked %s takes nothing more, and says so', async (_, hasFailed) => {
  jest.spyOn(console, 'warn').mockImplementation()
  const { openForm, value } = await changeStored()
  if (hasFailed) {
    await site.control('fault', { operation: 'event/saveIEvent', drop: true, times: 1 })
    await save(openForm)
  }
  // The lock goes straight to the server, past the open form, which can learn of it only when it
  // saves.
  await IEventService.saveIEvent({ type: 'event', value: { ...value, locked: true } })
  expect(await save(openForm)).toBe('locked')
  expect(openForm.isPreview).toBe(true)
})

test('a new entry that arrives without an answer takes nothing more once somebody else has locked it', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const { openForm } = await open('maya.thornton', { formId: PHYSIO_NOTE })
  openForm.ready?.form.handleChange('Findings', 'Sore')
  // Only the reply is dropped: the server stores the entry, while the form has to report a
  // failure.
  await site.control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  expect(await save(openForm)).toBe('failed')
  const entries = (await IEventService.getEventsOnForm(PHYSIO_NOTE)) ?? []
  // Finding the entry by its text shows that it did arrive. The next save has to recognise it and
  // respect its lock, not store a second one.
  const { value } = entries.find((entry) => entry.value.rows['0']?.['Findings'] === 'Sore')!
  await IEventService.saveIEvent({ type: 'event', value: { ...value, locked: true } })
  openForm.ready?.form.handleChange('Findings', 'Very sore')
  expect(await save(openForm)).toBe('locked')
})

test('a new entry that has arrived without an answer keeps what others add, also when its form changes', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const { openForm } = await open('maya.thornton', { formId: PHYSIO_NOTE })
  openForm.ready?.form.handleChange('Findings', 'Swollen')
  await site.control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  expect(await save(openForm)).toBe('failed')
  const findStored = async () => {
    const entries = (await IEventService.getEventsOnForm(PHYSIO_NOTE)) ?? []
    // The shortened word matches both "Swollen" and "Less swollen", so the same search works
    // before and after the correction.
    return entries.find(({ value }) => value.rows['0']?.['Findings']?.includes('wollen'))!.value
  }
  const { rows, ...value } = await findStored()
  const added = { ...value, rows: { 0: { ...rows['0'], Repetitions: '8' } } }
  await IEventService.saveIEvent({ type: 'event', value: added })

  openForm.ready?.form.handleChange('Findings', 'Less swollen')
  // The text has changed since the first attempt and somebody has added to the entry, so the form
  // can't tell by itself whether the stored one is its own. It asks.
  expect(await save(openForm)).toBe('maybeSaved')
  // The user's answer is followed by one failed reading of the entry. The form must remember the
  // answer through this failure, and through the new field after it, for the last save to correct
  // the entry without asking again.
  jest.spyOn(IEventService, 'findById').mockRejectedValueOnce({ type: 'NoResponse' })
  const { saving } = openForm
  if (saving?.outcome?.name === 'maybeSaved') void saving.settleSimilar(saving.outcome, true)
  await when(() => saving?.outcome?.name === 'failed')
  await site.control('form', { id: PHYSIO_NOTE, newField: 'Mood' })
  expect(await save(openForm)).toBe('saved')
  expect((await findStored()).rows['0']).toMatchObject({ Findings: 'Less swollen', Repetitions: '8' })
})

test('a save that locks the entry, and is never answered, can be tried again', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const { openForm } = await changeStored()
  await site.control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  // The lock on the server now comes from this very save. The second attempt must not take it for
  // somebody else's, which would end as "locked".
  expect(await save(openForm, 'saveAndLock')).toBe('failed')
  openForm.ready?.form.handleChange('Comments', 'Later')
  expect(await save(openForm, 'saveAndLock')).toBe('saved')
})

const person = (id: number) => ({ id, username: '', firstName: `Athlete ${id}`, lastName: '' })

test('a group entry knows its athletes, in whatever order the server names them', async () => {
  // The server names 12 before 11, but the request has 11 first. Each column of a group entry
  // belongs to a position, so the names have to follow the request.
  const people = JSON.parse('[{ "id": 12, "firstName": "Anna" }, { "id": 11, "firstName": "Ben" }]')
  jest.spyOn(IPersonService, 'getAllCacheFirst').mockResolvedValueOnce(people)
  const { openForm } = await open('martin.osei', { formId: DAILY_WELLNESS, userIds: [11, 12] })
  expect(openForm.viewModel?.multipleUsersDetails.map((athlete) => athlete?.firstName)).toEqual(['Ben', 'Anna'])
})

test.each([
  ['without a connection', true],
  ['once somebody has left', false],
])("%s, nobody in a group that waits here gets another's name", async (_, isOfflineMode) => {
  // Rejects until it is restored, so in both cases the names can come only from the group kept on
  // the device.
  const asking = jest.spyOn(IPersonService, 'getAllCacheFirst').mockRejectedValue({ type: 'KelvoraException' })
  const offlineForms = {
    getOfflineForm: () => null,
    getFileCopy: () => undefined,
    getAthleteFromOfflineGroup: (id: number) => (id === 12 ? null : person(id)),
  }
  const sources = { ...emptySources, offline: { isOfflineMode }, offlineForms }
  const request = { formId: 1, formType: FormType.EVENT, formIsReadOnly: false, isOfflineEntry: true }
  const { athletes } = askAtOnce({ ...request, userIds: [11, 12, 13] }, person(1), sources, () => true)
  // The gap stays in the middle. If it were left out, athlete 13 would move to the second place
  // and be shown with the values of 12.
  expect((await athletes).map((athlete) => athlete?.id)).toEqual([11, undefined, 13])
  asking.mockRestore()
})

test('an athlete who has left keeps nobody else of the group from being corrected and entered anew', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const [ben, dylan, hugo] = [17, 27, 19]
  const group = { formId: PHYSIO_NOTE, userIds: [ben, dylan, hugo] }
  const { openForm } = await open('martin.osei', group)
  await save(openForm, 'saveAndContinue')
  // After saving, the form goes on with the same group. Typing has to wait until the phase is null
  // again.
  await when(() => openForm.saving?.phase === null)
  await site.control('person', { id: dylan, hasLeft: true })
  // One value for each athlete, in the order of the ids: "Tired" belongs to the one who has left,
  // and only that one is refused.
  openForm.ready?.form.handleChange('Findings', ['Sore', 'Tired', 'Fresh'])
  expect(await save(openForm)).toBe('partlySaved')
  expect(openForm.saving?.outcome).toMatchObject({
    refusals: new Map([[dylan, { subType: 'UnauthorizedAccessException' }]]),
  })
  const stored = (await IEventService.getEventsOnForm(PHYSIO_NOTE)) ?? []
  expect(stored.flatMap(({ value }) => value.rows['0']?.['Findings'] ?? [])).toEqual(
    expect.arrayContaining(['Sore', 'Fresh']),
  )

  const again = await open('martin.osei', group)
  expect(again.openForm.viewModel?.multipleUsersDetails.map((athlete) => athlete?.id)).toEqual([ben, undefined, hugo])
})

test('a form that the device has no copy of asks for a connection', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  // Only the flag makes the form offline; the sign-in before it still reaches the site.
  const { openForm } = await open('maya.thornton', { formId: DAILY_WELLNESS }, true)
  expect(openForm.failure).toMatchObject({ type: 'NetworkException' })
})

// With an offset of 3600000 ms, a start of 7200000 becomes 3600000 and a finish of 10800000
// becomes 7200000. If the first reading changed the record itself, the second would subtract the
// hour again and give 0 and 3600000.
test("a server's times become local ones, however often its record is read", () => {
  const value = { id: 1, userId: 2, formId: 3, rows: { 0: {} }, startTime: '7200000', finishTime: '10800000' }
  const json: EventJSON = { type: 'event', value }
  const read = () => getFormattedEventData(json, [], 3_600_000)
  read()
  expect(read()).toMatchObject({ startTime: new Date(3_600_000), finishTime: new Date(7_200_000) })
})
