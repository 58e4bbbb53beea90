/*
 * Checks that what is typed into an entry outlasts the end of the app, by opening the same form
 * again and again over one storage. Opening fills a form, follows its changes and hands it to
 * keepUnfinished, which first takes up what stands under the key and then writes on each relevant
 * change. A test changes the form, lets the fake clock run or sends the app to the background, and
 * opens a second form that must show the same answers. Unless a test leaves it, the first form
 * stays alive, as an app that is ended gets no chance to tidy up.
 */
import { runInAction } from 'mobx'

import { FormType } from '@/api'
import { getFileInfo, UploadStore } from '@/files'
import type { EventValue, FormViewModel } from '@/forms/engine'
import { column, entryOf, openViewModel, saveSettings } from '@/forms/engine/viewModel/formForTests'
import { i18n } from '@/i18n'
import { EntryQueue } from '@/offline'
import { watchStores } from '@/platform/key-value/double'
import { changeAppState } from '@/platform/lifecycle/double'
import { cameraFiles } from '@/platform/pickers/double'
import {
  accountStorage,
  CurrentStorage,
  findUnfinishedForms,
  type FormOnScreen,
  type LinkingField,
  type UnfinishedKey,
} from '@/storage'

import { asText } from '../values'
import { followChanges } from './followChanges'
import { fillForm } from './ReadyForm'
import { createRunner, emptySources } from './runnerForTests'
import { isSameEntry, isSameLink, keepUnfinished, showUnfinished } from './unfinished'

/**
 * The entry that most tests go on with; a second key, 'unfinished/2', stands for another form on
 * the same device.
 */
const KEY = 'unfinished/1'
const storage = accountStorage(1)
const request = { formId: 12, formType: FormType.EVENT, formIsReadOnly: false, isOfflineEntry: false }

beforeEach(() => {
  // Typed text is written 1000 ms after a change and a refused write is tried again after 2000 ms,
  // so the tests move the clock themselves.
  jest.useFakeTimers()
  // No server is there for the photo.
  jest.spyOn(console, 'warn').mockImplementation()
  // The storage is shared by the whole module: a form left by one test would be taken up by the
  // first opening in the next.
  storage.removeAll()
})

afterEach(() => jest.useRealTimers())

/**
 * With matchAll and a single filter, the field is asked for exactly while the named one equals the
 * value.
 */
const when = (fieldName: string, value: string) => ({
  matchAll: true,
  filters: [{ fieldName, operator: 'Equal To', value }],
})

/**
 * With stored values the entry has id 5 and counts as saved, so kept answers are merged into it;
 * without them it is new and kept answers replace the defaults. Another name for weight imitates a
 * form that was changed between two openings.
 */
const open = (stored?: Record<string, string | string[]>, key?: UnfinishedKey, weight = 'Weight') => {
  const viewModel = openViewModel(
    [
      { name: 'Remark', formItemType: 'Single Line Text' },
      { name: weight, formItemType: 'Single Line Text' },
      column('Drill'),
      { name: 'Photo', formItemType: 'Image' },
      {
        name: 'Since',
        formItemType: 'Single Line Text',
        defaultValue: 'today',
        applicableWhen: when('Remark', 'Tired'),
      },
    ],
    stored && { savedEvent: entryOf(stored, { id: 5 }) },
  )
  return start(viewModel, key)
}

/** As a start of the app does. */
const start = async (viewModel: FormViewModel, key: UnfinishedKey = KEY) => {
  const signedIn = { account: storage, getApiToken: () => 'token' }
  const uploads = new UploadStore(signedIn)
  const user = { ...emptySources.user, ...signedIn }
  // The order matters: takeUp, which runs inside keepUnfinished, drops the kept values whose key
  // isn't in form.all, so the form must have been filled before.
  const ready = await fillForm(viewModel, createRunner(() => ({})).runner, { ...emptySources, user, uploads })
  followChanges(ready)
  return { ...ready, leave: keepUnfinished(ready, request, storage, key) }
}

test('a text that is still being typed and a photo on its way outlast the app', async () => {
  const { files, form } = await open()
  // The callback that would change the form has not run yet. Only the flush on going to the
  // background, or allTyped, brings this text into what is kept.
  form.keepTyped('Remark', 'My knee', () => form.handleChange('Remark', 'My knee'))
  files.attach([{ name: 'knee.jpg', path: '/picked/knee.jpg', type: 'image/jpeg' }], ([pair = '']) =>
    form.handleChange('Photo', pair),
  )
  // No clock is moved here: the change of state writes at once, since a phone may end the app
  // right after it.
  changeAppState('background')

  const next = await open()
  expect(next.form.values['Remark']).toBe('My knee')
  expect(next.files.uploadOf(asText(next.form.values['Photo']))?.fileName).toBe('knee.jpg')
  // With nothing changed, no camera open and no former answers, keep removes the entry from the
  // storage instead of writing it.
  next.form.handleReset()
  expect(storage.get(KEY)).toBeUndefined()
})

test('what the device has no room for at first is kept a little later', async () => {
  const { form } = await open()
  watchStores(() => {
    throw new Error('No space left')
  })
  form.handleChange('Remark', 'My knee')
  // Each refused try plans the next one 2000 ms later, so the form is still trying when these 5
  // seconds are over.
  await jest.advanceTimersByTimeAsync(5000)
  watchStores()
  // One whole pause, so at least one try falls into the time in which the storage accepts writes
  // again.
  await jest.advanceTimersByTimeAsync(2000)
  expect((await open()).form.values['Remark']).toBe('My knee')
})

test('a form goes by the name that its user has read, also when the session has taken the texts of the site along', async () => {
  i18n.addNames('en', { 'form.training': 'Krafttraining' })
  const { form } = await open()
  // The title is worked out anew for each write, through the i18n of the view model, so it has to
  // survive this call.
  i18n.startAnew()
  form.handleChange('Remark', 'Tired')
  await jest.advanceTimersByTimeAsync(1000)
  expect(storage.get(KEY)?.params.formName).toBe('Krafttraining')
})

test('a default that somebody has taken out stays out', async () => {
  const { form } = await open()
  form.handleChange('Remark', 'Tired')
  // The condition on Remark has just made this field appear with its default. An empty text is an
  // answer too, and differs from a field that nobody has touched.
  form.handleChange('Since', '')
  await jest.advanceTimersByTimeAsync(1000)
  const next = await open()
  expect(next.form.values).toMatchObject({ Remark: 'Tired', Since: '' })
  // For a new entry the touched fields are restored from the list that was kept, so Weight doesn't
  // become touched merely by being filled in again.
  expect(next.form.isTouched('Weight')).toBe(false)
})

/**
 * Values of a group are lists with one item per athlete: index 0 belongs to athlete 3 and index 1
 * to athlete 4. What is passed as waiting has no id of its own, like an entry that hasn't been
 * sent.
 */
const openGroup = async (waiting?: Record<string, EventValue>, columns = ['Drill', 'Load']) => {
  const viewModel = openViewModel(
    [
      { name: 'Ill', formItemType: 'Yes / No', defaultValue: 'No' },
      { name: 'Doctor', formItemType: 'Single Line Text', defaultValue: 'none', applicableWhen: when('Ill', 'Yes') },
      { name: 'Trains', formItemType: 'Single Line Text', defaultValue: 'all', applicableWhen: when('Ill', 'No') },
      ...columns.map((name) => column(name)),
    ],
    { params: { isGroupEntry: true, userIds: [3, 4] }, ...(waiting && { savedEvent: entryOf(waiting) }) },
  )
  const ready = await fillForm(viewModel, createRunner(() => ({})).runner, emptySources)
  followChanges(ready)
  keepUnfinished(ready, { ...request, userIds: [3, 4] }, storage, KEY)
  return ready
}

describe('a group entry', () => {
  test('goes on with defaults as they were: nobody has answered with them, or taken them out', async () => {
    const { form } = await openGroup()
    form.handleChange('Ill[1]', 'Yes')
    // Only athlete 4 is ill, so Doctor gets its default at index 1 and Trains loses its own there.
    expect(form.values).toMatchObject({ Doctor: ['', 'none'], Trains: ['all', ''] })
    await jest.advanceTimersByTimeAsync(1000)
    const next = await openGroup()
    expect(next.form.values).toMatchObject({ Ill: ['No', 'Yes'], Doctor: ['', 'none'], Trains: ['all', ''] })
    next.form.handleChange('Ill[1]', 'No')
    // The default of Trains comes back for athlete 4. Had the kept '' been taken for an answer, it
    // would have stayed empty.
    expect(next.form.values).toMatchObject({ Doctor: ['', ''], Trains: ['all', 'all'] })
  })

  test('that was stored is no new one when somebody goes on with its correction', async () => {
    const { form, viewModel } = await openGroup()
    form.handleChange('Ill[1]', 'Yes')
    // Athletes 3 and 4 get the ids 53 and 54. takeUp treats a group as stored only when each of
    // its athletes has an id in this note.
    viewModel.sentEntries.note = { ...viewModel.sentEntries.note, ids: new Map([3, 4].map((id) => [id, id + 50])) }
    viewModel.setEvent(viewModel.draftEvent)
    // The stored answers become the ones a reset returns to; the correction below is then the only
    // change.
    form.startFrom(form.all)
    form.handleChange('Doctor[1]', 'Dr. Lind')
    await jest.advanceTimersByTimeAsync(1000)
    const next = await openGroup()
    expect(next.viewModel.isNewEvent).toBe(false)
    next.form.handleReset()
    // The reset goes back to what was stored, with 'Yes' for athlete 4, and not to the defaults of
    // a new entry.
    expect(next.form.values).toMatchObject({ Ill: ['No', 'Yes'], Doctor: ['', 'none'], Trains: ['all', ''] })
  })

  test('keeps the rows of each athlete, also when the app has ended as it came to wait here', async () => {
    const { form } = await openGroup({ Drill: [[''], ['Squat']], Load: [[''], ['50']] })
    // The first index is the athlete, the second the row.
    form.setFieldValues([
      ['Drill[0][0]', 'Sprint'],
      ['Load[0][0]', '10'],
    ])
    await jest.advanceTimersByTimeAsync(1000)
    const waiting = { Drill: [['Sprint'], ['Squat']], Load: [['10'], ['50']] }
    const next = await openGroup(waiting)
    // The queue and the kept form both hold these rows. For a group the kept ones replace what is
    // there without a merge, so none appears twice.
    expect(next.form.values).toMatchObject(waiting)
  })

  test('keeps all rows when their table has got another column by then', async () => {
    const rows = { Drill: [['Sprint', 'Squat'], ['Jump']] }
    const { form } = await openGroup(undefined, ['Drill'])
    form.setValues(rows)
    await jest.advanceTimersByTimeAsync(1000)
    const next = await openGroup()
    // From here on the rows can come only from the waiting entry, and no longer from the kept
    // form.
    storage.removeAll()
    // It may also have come to wait here before that.
    for (const { values } of [next.form, (await openGroup(rows)).form]) {
      expect(values).toMatchObject(rows)
      // Athlete 3 has two rows and athlete 4 has one, so the new column needs two cells and one
      // cell to stay in line with Drill.
      expect([values['Load']].flat().map((cells) => [cells].flat().length)).toEqual([2, 1])
    }
  })
})

test('a photo whose result was lost with the app is in its field again, and in no other form', async () => {
  const openedAt = Date.now()
  const written = (name: string, seconds: number, size = 1) =>
    cameraFiles.push({
      name,
      path: `/picked/${name}`,
      type: 'image/jpeg',
      size,
      lastModified: openedAt + seconds * 1000,
    })
  // Taken a minute before the camera was opened for the field, so it can't be the lost result.
  written('earlier.jpg', -60)
  const { files } = await open()
  // An open camera is reason enough to keep a form in which nothing was typed; the time tells
  // which photos may belong to it.
  files.setCamera({ path: 'Photo', openedAt })
  written('knee.jpg', 20)
  // Here nobody took one, and the next photo is for something else.
  const other = await open(undefined, 'unfinished/2')
  other.files.setCamera({ path: 'Photo', openedAt: openedAt + 40_000 })
  written('nothing.jpg', 40, 0)
  written('portrait.jpg', 60)

  const photoIn = async (key: UnfinishedKey) => {
    const { form } = await open(undefined, key)
    // keepUnfinished doesn't wait for the search for the photo, so its promises need a turn before
    // the field is read.
    await jest.advanceTimersByTimeAsync(0)
    return getFileInfo(asText(form.values['Photo'])).fileFullName
  }
  expect([await photoIn(KEY), await photoIn('unfinished/2')]).toEqual(['knee.jpg', ''])
  // At once, and not when the pause after a change is over.
  expect(storage.get(KEY)).toMatchObject({ held: { values: { Photo: expect.stringContaining('knee.jpg') } } })
})

test('what others have saved meanwhile stays, and so do the rows that were added here', async () => {
  const { form } = await open({ Remark: '', Weight: '70', Drill: ['Run'] })
  form.handleChange('Remark', 'Tired')
  form.handleChange('Drill', ['Run', 'Jump'])
  await jest.advanceTimersByTimeAsync(1000)
  const next = await open({ Remark: '', Weight: '71', Drill: ['Run', 'Swim'] })
  // Weight was not changed here, so the 71 of the others wins over the 70 this form began with.
  // Swim was added there and Jump here, and both follow the common Run.
  expect(next.form.values).toMatchObject({ Remark: 'Tired', Weight: '71', Drill: ['Run', 'Swim', 'Jump'] })
})

test('a row that was corrected stays one when the form has another name for its other column by then', async () => {
  const stored = { Contact: ['Ana', 'Ben'], Telephone: ['0100', '0199'] }
  const { selectedForm } = openViewModel([column('Contact'), column('Telephone')])
  // Written once in the form's first shape, so that each opening reads the same stored entry with
  // its own names.
  const written = selectedForm.write(entryOf(stored, { id: 5 }))
  const openAs = (contact: string) => {
    const columns = [column(contact), column('Telephone')]
    return start(openViewModel(columns, { savedEvent: openViewModel(columns).selectedForm.read(written)! }))
  }
  const { form } = await openAs('Contact')
  form.handleChange('Telephone', ['0100', '0222', '0333'])
  await jest.advanceTimersByTimeAsync(1000)
  // The second row changed from 0199 to 0222 and the third is new. Under the name Who the cells of
  // Contact are unread, and withFormerCells adds them to the kept versions so that rows can still
  // be compared whole.
  expect((await openAs('Who')).form.values['Telephone']).toEqual(['0100', '0222', '0333'])
})

test('a text that is still being typed is kept while nobody leaves its field', async () => {
  const { form } = await open()
  form.keepTyped('Remark', 'My knee', () => form.handleChange('Remark', 'My knee'))
  await jest.advanceTimersByTimeAsync(1000)
  const kept = { held: { values: { Remark: 'My knee' } }, touched: [['Remark', true]] }
  expect(findUnfinishedForms(storage)).toMatchObject([{ key: KEY, form: kept }])
})

test('what the form has no place for, or does not ask for now, is kept through two ends of the app', async () => {
  const { form } = await open()
  form.handleChange('Weight', '70')
  form.handleChange('Remark', 'Tired')
  // Remark leaves the values that are asked for, but its text must stay with the form.
  form.setAside('Remark')
  for (const weight of ['Body weight', 'Mass']) {
    await jest.advanceTimersByTimeAsync(1000)
    const next = await open(undefined, KEY, weight)
    expect(next.form.aside).toMatchObject({ Remark: 'Tired' })
    // Neither later name is Weight, so '70' has no field to go into and is held as a former
    // answer.
    expect(next.viewModel.formerAnswers).toMatchObject([{ field: { name: 'Weight' }, value: '70' }])
  }
})

test('the same entry is known by whichever id and way it was opened, and no other one', () => {
  const queue = new EntryQueue(new CurrentStorage())
  runInAction(() => {
    queue.account = storage
    // The entry waited here as 1e12 and the server knows it as 7. Both ids lead to this item, so
    // both compare as 1e12.
    queue.queue = [Object({ id: 1e12, eventId: 7, synced: true })]
  })
  const form: FormOnScreen = {
    formId: 12,
    formName: 'Wellness',
    formType: FormType.EVENT,
    userId: 3,
    isOfflineEntry: false,
  }
  // A list with one athlete is no group and compares by userId; for a real group the list counts
  // and userId is ignored.
  const cases: [Partial<FormOnScreen>, Partial<FormOnScreen>, boolean][] = [
    [{}, { userIds: [3] }, true],
    [{}, { userId: 4 }, false],
    [{ userIds: [3, 4] }, { userId: 4, userIds: [3, 4] }, true],
    [{ userIds: [3, 4] }, { userIds: [3, 5] }, false],
    [{ eventId: 1e12, isOfflineEntry: true }, { eventId: 7 }, true],
    [{ eventId: 8 }, { eventId: 7 }, false],
    [{}, { eventId: 7 }, false],
  ]
  for (const [one, other, isSame] of cases) {
    expect([one, other, isSameEntry({ ...form, ...one }, { ...form, ...other }, queue)]).toEqual([one, other, isSame])
  }

  const former: LinkingField = { fieldName: 'Treatments', form, unfinishedKey: KEY }
  const link: LinkingField = { ...former, unfinishedKey: 'unfinished/2' }
  // The keys differ and nothing is kept under the former one, so the comparison of the entries
  // decides.
  expect(isSameLink(former, link, queue)).toBe(true)
  expect(isSameLink(former, undefined, queue)).toBe(false)
  // Now something was typed into the former new entry, which makes it another one than the next
  // for the same people. The same key still matches, as it is compared first.
  storage.set(KEY, Object({ before: {}, held: {}, params: form }))
  expect(isSameLink(former, link, queue)).toBe(false)
  expect(isSameLink(former, former, queue)).toBe(true)
})

test('a record that was being added to a new entry belongs to it once that is to wait here, or stored', async () => {
  const { viewModel } = await open()
  const linkingId = () => storage.get('unfinished/2')?.linkedBy?.form.eventId
  const record = {
    before: {},
    held: {},
    params: { formName: 'Treatment' },
    linkedBy: { fieldName: 'Treatments', form: {}, unfinishedKey: KEY },
  }
  storage.set('unfinished/2', Object(record))
  viewModel.setQueueId(1000)
  expect(linkingId()).toBe(1000)
  // The id in the queue goes before the id of the event, so it has to be gone before 5 can show.
  viewModel.setQueueId(null)
  viewModel.setEvent(entryOf({}, { id: 5 }))
  expect(linkingId()).toBe(5)
})

type Opened = Awaited<ReturnType<typeof start>>

test.each([
  ['left', async ({ leave }: Opened) => leave(false)],
  [
    'saved without a connection',
    ({ form, viewModel }: Opened) => viewModel.handleSave(form.all, saveSettings({ isOfflineEntry: true })),
  ],
])('an entry that is %s before an answer comes can still be found by whoever goes on with it', async (_, goOn) => {
  const heldIds = Object.assign([], { add: jest.fn() })
  // Settled by hand, so that the answer arrives only after the entry has been left or saved again.
  const answer = Promise.withResolvers<{ id: number }>()
  const opened = await open()
  jest.spyOn(opened.viewModel.selectedForm, 'saveEvent').mockReturnValue(answer.promise)
  opened.form.handleChange('Remark', 'Tired')
  // Not awaited yet: the save hangs on the answer while goOn runs.
  const saved = opened.viewModel.handleSave(opened.form.all, saveSettings({ heldIds }))
  await goOn(opened)
  answer.resolve({ id: 42 })
  await saved
  // The late id must be in the note, where whoever goes on with the entry looks for it, and must
  // not be added to heldIds.
  expect(opened.viewModel.sentEntries.note.ids.size).toBe(1)
  expect(heldIds.add).not.toHaveBeenCalled()
})

test('what was typed into an entry that is locked by now can still be read', async () => {
  const { form } = await open({ Remark: '' })
  form.handleChange('Remark', 'Tired')
  await jest.advanceTimersByTimeAsync(1000)
  // Opened under another key, so that keepUnfinished finds nothing to take up and the text can
  // come only from showUnfinished.
  const locked = await open({ Remark: '' }, 'unfinished/2')
  expect(showUnfinished(locked, storage, KEY)).toBe(true)
  expect(locked.form.values['Remark']).toBe('Tired')
  // Showing the text doesn't use it up: it remains stored under its own key.
  expect(storage.get(KEY)).toBeDefined()
})
