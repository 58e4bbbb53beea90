/*
 * Logs in to a demonstration site, fills its forms with one answer for each field type, saves them
 * and reads them back to compare. Three tests, repeated for each form of their kind, cover single
 * entries, group entries and profiles. Both sides are turned into plain texts under the fields'
 * real names before they are compared, because the form and the stored entry differ in types and
 * keys. The site has to run before the first login and is closed after the last test.
 */
import { FormType, IEventService, IFormService, IUserService, kelvoraAPI } from '@/api'

import { fieldsOf } from '../../../../site/data/formBuilder'
import { sites } from '../../../../site/data/sites'
import { startDemonstrationSite } from '../../../../tests/demonstrationSite'
import { toValues } from '../entryFormat'
import { escapedName, unescapedName } from '../escapedName'
import type { EventValue, EventValues, FormValues } from '../Event'
import { EventForm } from '../EventForm'
import type { Field } from '../Field'
import { HISTORICAL_CALCULATION_FIELD_TYPES } from '../FormItemTypes'
import { klFormToSimpleJSON } from '../klFormToSimpleJSON'
import { isList } from '../values'
import { createFormViewModel, type FormToOpen } from './createFormViewModel'
import { saveSettings } from './formForTests'
import type { FormViewModel } from './FormViewModel'
import { splitFormValues } from './splitFormValues'

/** Fills and saves every form of the demonstration site over real HTTP, and looks for what was entered. */

const ATHLETES = [11, 12]
const ONLINE = saveSettings()

let site: Awaited<ReturnType<typeof startDemonstrationSite>>

beforeAll(async () => {
  site = await startDemonstrationSite()
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('test')
})

afterAll(() => site.close())

/**
 * Pairs of name and id: the name completes the test's title, and the id opens the form.
 */
const formsOf = (type: FormType) =>
  (sites[0]?.forms ?? []).filter((form) => form.type === type).map(({ schema }) => [schema.name, schema.id] as const)

/**
 * Goes the way of the app: login, then the form's schema, then the view model. Rights and policies
 * come from the login's answer, so the user name decides what the form allows.
 */
async function openAs(username: string, type: FormType, formId: number, entry: Partial<FormToOpen> = {}) {
  const loginProperties = {
    deviceId: 'test',
    browser: 'qpxapp',
    operatingSystem: 'test',
    appName: 'northside',
    entryModule: '',
    clientTime: '',
  } as const
  const login = await IUserService.loginUser(username, 'Northside7', loginProperties)
  const formSchema = await IFormService.getById(type, formId)
  if (!login || !formSchema) throw new Error('The site gave no form')
  const { user, isAthlete, isCoach, restrictionPolicyIds = [], applicationId = 0 } = login
  // What the caller passes is spread last and wins over these settings; that is how a group entry
  // replaces the single one.
  return createFormViewModel({
    formSchema,
    eventFormModel: new EventForm(klFormToSimpleJSON(formSchema), { userAnAthlete: isAthlete, userACoach: isCoach }),
    eventIsAboutUser: user,
    restrictionPolicies: restrictionPolicyIds,
    formId,
    userId: user.id,
    enteredById: user.id,
    applicationId,
    isGroupEntry: false,
    user,
    ...entry,
  })
}

/**
 * Answers by field type, written as an entry stores them. The texts carry umlauts, quotes, markup
 * characters and a line break, which must survive the way to the server and back. A type that
 * isn't listed gets the last of its field's options.
 */
const ANSWERS: Readonly<Record<string, string>> = {
  'Single Line Text': 'Früh – "gut" & 5 < 6',
  'Paragraph Text': 'Two\nlines',
  Number: '40.5',
  'Positive Number': '40.5',
  'Whole Number': '40',
  'Positive Whole Number': '40',
  Duration: '90000',
  // The last day of a month, for a time that is in daylight saving in many places.
  Date: String(new Date(2024, 2, 31, 9, 30).getTime()),
  Time: '9:05 PM',
  'True / False': 'True',
  'Yes / No': 'Yes',
  'Body Area': '#!MULTI_ROW!#Left Knee',
  'Simple Body Area': '#!MULTI_ROW!#Left Knee',
  'OSICS Injury Diagram': '#!MULTI_ROW!#Left Anterior Ankle|AJSX|Ankle syndesmosis sprain',
  'OSICS Illness Diagram': '#!MULTI_ROW!#Medical Illness|MVHX|Heat Illness',
  Document: '12|plan.pdf',
  Documents: '12|plan.pdf|13|map.pdf',
  Image: '14|knee.jpg',
  Database: '7|A record|',
  'Single Athlete': '11',
  'Multiple Athletes': '11|12',
}

/** Late on the last day of a month. The finish still has the day of an earlier choice. */
const startTime = new Date(2024, 2, 31, 22, 30)
/**
 * Only its time of day should survive: the saved finish is expected on 31 March at 23:15. February
 * has no 31st, so putting just the day into this date would roll it over to 2 March.
 */
const finishTime = new Date(2024, 1, 29, 23, 15)

/** Nothing for a field that isn't the user's to fill. In a table, the row in the middle stays empty. */
function answerTo({ formItemType, options, isTable }: Field): EventValue | undefined {
  const answer = ANSWERS[formItemType ?? ''] ?? options?.at(-1)
  // A column without an answer still gets three rows, all empty, so that it is as long as its
  // neighbours.
  return isTable ? [answer ?? '', '', answer ?? ''] : answer
}

function fill(form: FormViewModel, arrange = (answer: EventValue): EventValue => answer): FormValues {
  const answers = form.selectedForm.formFields.flatMap((field) => {
    // Without an answer the field is left out, and its initial value stays.
    const answer = answerTo(field)
    return answer === undefined ? [] : [[escapedName(field.name), arrange(answer)] as const]
  })
  const times = { __startTime: startTime, __finishTime: finishTime }
  // The order matters: times and answers come later and replace the initial values. The answers'
  // keys have to be escaped like those of the initial values, or they would stand beside them.
  return { ...form.getInitialValues(), ...times, ...Object.fromEntries(answers) }
}

/** The server works them out when it saves. */
const HISTORY_FIELDS = new Set(
  (sites[0]?.forms ?? [])
    .flatMap(fieldsOf)
    .filter(({ formItemType = '' }) => HISTORICAL_CALCULATION_FIELD_TYPES.includes(formItemType))
    .map(({ name }) => name),
)

/** What was entered, as texts: an entry has numbers where the screen has what was typed. */
function asTexts(values: EventValues) {
  // Lists are converted cell by cell, also when nested. Null, undefined and other objects become
  // an empty text, so an empty field matches whichever way it is stored; the number 40.5 matches
  // the text "40.5".
  const toText = (value: EventValue | undefined): unknown =>
    isList(value) ? value.map(toText) : typeof value === 'object' ? '' : String(value ?? '')
  const texts = Object.entries(values).map(([key, value]) => [unescapedName(key), toText(value)] as const)
  return Object.fromEntries(texts.filter(([name]) => !HISTORY_FIELDS.has(name)))
}

const enteredIn = (values: FormValues) => asTexts(splitFormValues(values).fieldValues)

test.each(formsOf(FormType.EVENT))('an entry of %s', async (_, formId) => {
  const form = await openAs('martin.osei', FormType.EVENT, formId)
  const values = fill(form)
  // The answers must satisfy the form's own rules first, as saving is meant to be tested with
  // valid input.
  expect(form.validationSchema().validate(values)).toEqual({})
  await form.handleSave(values, ONLINE)

  // Asked from the server by its id, so the comparison doesn't rest on what the view model still
  // remembers.
  const json = await IEventService.findById(form.eventId ?? -1)
  const entry = toValues({ json, formFields: form.selectedForm.formFields })
  expect(asTexts(entry?.values ?? {})).toEqual(enteredIn(values))
  // A form that overrides the date is saved from 12:00 to 13:00 on the day of the start, whatever
  // times were entered. Otherwise the start stays, and the finish moves to the start's day.
  const times = form.selectedForm.settings.dateOverride
    ? { startTime: new Date(2024, 2, 31, 12), finishTime: new Date(2024, 2, 31, 13) }
    : { startTime, finishTime: new Date(2024, 2, 31, 23, 15) }
  expect(entry).toMatchObject(times)
})

test.each(formsOf(FormType.EVENT))('a group entry of %s', async (_, formId) => {
  const form = await openAs('martin.osei', FormType.EVENT, formId, { isGroupEntry: true, userIds: ATHLETES })
  // The first athlete gets the answer and the second an empty one, for a table a single empty row.
  // Values that slipped from one athlete to the other would show.
  const values = fill(form, (answer) => [answer, isList(answer) ? [''] : ''])
  await form.handleSave(values, ONLINE)

  // One millisecond after the start, the entry just saved counts as a previous one and is found.
  const now = startTime.getTime() + 1
  const entries = await form.selectedForm.getPreviousMultipleEvents({ unixTime: now, userIds: ATHLETES })
  const entered = Object.entries(splitFormValues(values).fieldValues)
  ATHLETES.forEach((userId, index) => {
    // A list holds one value for each athlete, in the order of their ids; anything else applies to
    // both.
    const own = entered.map(([key, value]) => [key, isList(value) ? value[index] : value])
    expect(entries?.[index]).toMatchObject({ userId, startTime })
    expect(asTexts(entries?.[index]?.values ?? {})).toEqual(asTexts(Object.fromEntries(own)))
  })
})

test.each(formsOf(FormType.PROFILE))('the profile of %s', async (_, formId) => {
  const open = async () => {
    const form = await openAs('maya.thornton', FormType.PROFILE, formId)
    await form.setupProfileEvent()
    return form
  }
  const form = await open()
  // Saving the untouched profile first makes the next save a change to an existing profile, not
  // its first version.
  await form.handleSave(form.getInitialValues(), ONLINE)
  const values = fill(form)
  await form.handleSave(values, ONLINE)
  // Opened afresh with a new login, so that the values come from the site and not from the form
  // that saved them.
  const { draftEvent } = await open()
  expect(asTexts(draftEvent.values)).toEqual(enteredIn(values))
})
