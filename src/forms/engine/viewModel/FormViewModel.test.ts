/*
 * Drives the view model of an open form through what surrounds it: the choice of its texts, the
 * lists of special fields, the exchange with the calculation engine, the colour standards and the
 * opening of a profile. Forms are built from short field lists, and `answerRequests` sets what the
 * faked server replies. The tests share the request list, which is emptied before each, and the
 * app's language, which the first test sets back itself.
 */
import { kelvoraAPI } from '@/api'
import { i18n } from '@/i18n'
import { answerRequests, sentRequests } from '@/platform/http/double'

import { createFormViewModel } from './createFormViewModel'
import { column, entryOf, openViewModel } from './formForTests'
import type { FormViewModel } from './FormViewModel'

beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  sentRequests.length = 0
})

/**
 * "gut" is no number, so the wording of the one error shows whose texts the form uses.
 */
const errorsOf = (form: FormViewModel) => form.validationSchema().validate({ Schlaf: 'gut' })

test('a form speaks the language of the app, with texts of its own; offline it asks for none', async () => {
  const { params, selectedForm, rawFormOriginalSchema } = openViewModel([{ name: 'Schlaf', formItemType: 'Number' }])
  const form = {
    ...params,
    formSchema: rawFormOriginalSchema,
    eventFormModel: selectedForm,
    eventIsAboutUser: null,
    restrictionPolicies: [],
    user: { id: 1, username: 'jo', language: 'German' },
  }
  const translations = { map: { 'models.form-screen-view.must-be-number': 'Keine Zahl: {{fieldName}}' } }
  answerRequests(() => ({ body: translations }))
  i18n.changeLanguage('de')
  expect(errorsOf(await createFormViewModel(form))).toEqual({ Schlaf: 'Keine Zahl: Schlaf' })
  expect(sentRequests).toHaveLength(1)

  // The app's own German wording, worked out while the language is still "de", is what a form
  // without texts of its own must show.
  const plain = { Schlaf: i18n.t('models.form-screen-view.must-be-number', { fieldName: 'Schlaf' }) }
  expect(errorsOf(await createFormViewModel({ ...form, isOfflineEntry: true }))).toEqual(plain)
  // The copy is in "en" while the app speaks German, so its texts must not be used.
  const olderCopy = { locale: 'en', translations } as const
  expect(errorsOf(await createFormViewModel({ ...form, translations: olderCopy }))).toEqual(plain)
  i18n.changeLanguage('en')
  // Still the one request of the first form: neither the offline entry nor the one that brought a
  // copy has asked the server.
  expect(sentRequests).toHaveLength(1)
})

test('fields that need more than being filled in are listed by form key', () => {
  const form = openViewModel([
    { name: 'Load (AU)', formItemType: 'Calculation' },
    { name: 'Later', formItemType: 'Calculation', properties: { 'deferred-calculation': 'No' } },
    {
      name: 'Injuries',
      formItemType: 'Related Event Summary',
      properties: { 'relatedevent-fieldname': 'Area.Side' },
    },
    { name: 'By', formItemType: 'Entered By' },
    { name: 'Plan', formItemType: 'Document' },
    { name: 'Links', type: { type: 'FormRelatedEvent' } },
  ])
  // Form keys replace brackets and dots, so "Area.Side" is listed as "Area|!dot!|Side". "Later" is
  // missing from the calculated fields because of its `deferred-calculation` property, while the
  // summary "Injuries" counts as one of them.
  expect(form).toMatchObject({
    fieldsToBeCalculated: ['Load |!lbrack!|AU|!rbrack!|', 'Injuries'],
    embeddedEventFieldsToBeCalculated: ['Area|!dot!|Side'],
    enteredByFieldNames: ['By'],
    fieldsToBeUploaded: ['Plan'],
    embeddedEventFieldNames: ['Links'],
  })
})

test('the calculation engine gets every row, and gives back only what it fills', () => {
  const form = openViewModel([
    { name: 'Minutes', formItemType: 'Number' },
    { name: 'Load', formItemType: 'Calculation', properties: { 'numeric-format': '0.00' } },
    { name: 'Mean', formItemType: 'Average' },
    { name: 'Level', formItemType: 'Text Calculation' },
    column('Sum', { formItemType: 'Calculation' }),
  ])
  const times = { __startTime: 0, __finishTime: 60_000 }
  // The values enter the draft before it is written. The second row is sent although its only cell
  // is empty, since the engine has to fill it.
  const event = form.writeForCalculation({ ...times, Minutes: '90', Load: '', Sum: ['1', ''] })
  expect(event?.value).toMatchObject({ finishTime: '60000', rows: { 0: { Minutes: '90.0' }, 1: { Sum: '' } } })

  // "Minutes" was typed, so it is not read back. "540.5" gains a digit from the format "0.00", the
  // "1.0" of the column comes back as "1", and a text of "null" counts as empty.
  const row = { Minutes: '5.0', Load: '540.5', Mean: '2.5', Level: ' null ', Sum: '1.0' }
  const reply = { ...event!.value, rows: { 0: row, 1: { Sum: '2.25' } } }
  expect(form.readCalculated(reply)).toEqual({
    Load: '540.50',
    Mean: '2.5',
    Level: '',
    Sum: ['1', '2.25'],
  })
})

test('a calculated column is as long as its own table, whatever else the entry has rows for', () => {
  const form = openViewModel([
    column('Set', { formItemType: 'Calculation' }),
    column('Reps'),
    { name: 'Note', formItemType: 'Single Line Text' },
    column('Split'),
  ])
  // "Note" separates two tables: "Set" and "Reps" have two rows, "Split" has three. The third row
  // must not lengthen "Set".
  const event = form.writeForCalculation({
    __startTime: 0,
    __finishTime: 0,
    Set: ['', ''],
    Reps: ['8', ''],
    Split: ['31', '32', '33'],
  })
  expect(form.readCalculated(event!.value)['Set']).toHaveLength(2)
})

test('values are coloured by the standard of their form', async () => {
  const rule = {
    key: 'numeric',
    value: { defaultResult: '#fff:None', upperLimResultPairs: [{ upperLimit: '5', result: '#f00:Low' }] },
  }
  // The form itself is 12, and the report field links to form 13. Both get the same rule, so the
  // expectations differ only by who may use it.
  const standard = (formId: number) => ({ id: formId, formId, description: '', rules: { Sleep: rule } })
  answerRequests(() => ({ body: { objects: [standard(12), standard(13)] } }))
  const fields = [{ name: 'Reports', type: { type: 'FormReport' }, formId: 13 }]
  const plain = openViewModel(fields)
  const coloured = openViewModel(fields, { properties: { 'auto-color': 'Yes' } })
  // Each view model has a manager of its own, so both have to fetch.
  await plain.performanceStandardsManager.fetchPerformanceStandards()
  await coloured.performanceStandardsManager.fetchPerformanceStandards()

  // Of a result such as "#f00:Low" only the colour before the colon is kept.
  const rules = {
    Sleep: {
      key: 'numeric',
      value: {
        defaultResult: '#fff',
        categoryResultMap: {},
        upperLimResultPairs: [{ upperLimit: '5', result: '#f00' }],
      },
    },
  }
  expect(coloured.performanceStandardRules).toEqual(rules)
  expect(plain.performanceStandardRules).toEqual({})
  // The linked form's standard reaches the report field even though the form around it doesn't
  // colour its own values.
  expect(plain.selectedForm.formFields[0]?.performanceStandardRules).toEqual(rules)
})

test("a person's profile opens unlocked, and a profile that cannot be read doesn't open as a blank one", async () => {
  const form = openViewModel([{ name: 'Height', formItemType: 'Number' }])
  answerRequests(() => ({ status: 500 }))
  await expect(form.setupProfileEvent()).rejects.toMatchObject({ success: false })
  // The request is awaited before anything is set, so a failure leaves the view model as it was
  // and the second attempt below can succeed.
  expect(form.isProfileForm).toBe(false)

  const event = entryOf({ Height: 180 }, { id: 42, locked: true })
  const { value } = form.selectedForm.getEventAsKLJSON({ event })
  answerRequests(() => ({ body: { profiles: [{ ...value, formId: '12' }] } }))
  await form.setupProfileEvent()
  // The entry was written as locked, but opening a profile sets `locked` to false and keeps its id
  // and values.
  expect(form.draftEvent).toMatchObject({ id: 42, locked: false, values: { Height: 180 } })
})
