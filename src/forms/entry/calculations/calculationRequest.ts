import { parseISO } from 'date-fns'

import type { EventJSONValue, FormSchema, UserRecord } from '@/api'

import { defaultCalculationApp } from './defaultCalculationApp'

/** What the engine gets for one calculation. */
export interface CalculationRequest {
  applicationId: number | null
  /** The open form as the server sent it. */
  formSchema: FormSchema
  /** The same, as this entry needs it. */
  eventForm: FormSchema
  currentUser: Partial<UserRecord> & { permissions: readonly string[] }
  userEventIsAbout: UserRecord
  entry: EventJSONValue
  aggregateData: unknown
  isProfile: boolean
}

const hexadecimalGroup = () =>
  Math.floor(Math.random() * 0x10000)
    .toString(16)
    .padStart(4, '0')

/** Names a request to the page, which names it in its answer. It never leaves the device. */
export const generateNewEventId = () =>
  [2, 1, 1, 1, 3].map((groups) => Array.from({ length: groups }, hexadecimalGroup).join('')).join('-')

/** The script that has the engine's page calculate and post a `CalculationReply`. */
export function requestScript(eventId: string, request: CalculationRequest) {
  const { applicationId, formSchema, eventForm, currentUser, userEventIsAbout, entry, aggregateData } = request
  const method = request.isProfile ? 'simpleHistorylessProfileCalculate' : 'simpleHistorylessCalculate'
  const application = JSON.stringify({ ...defaultCalculationApp, id: applicationId ?? 0 })
  return `(() => {
  const reply = (status, message, problems) =>
    window.ReactNativeWebView.postMessage(JSON.stringify({ eventId: ${literal(eventId)}, status, message, problems }))
  try {
    goog.module.get('com.form.gwt.server.JSInteropNumberFormatter$impl')
    goog.module.get('com.form.gwt.server.JSInteropDateFormatter$impl')
    const JSCalculatorHelper = goog.module.get('com.form.gwt.client.form.view.binder.calculations.JSCalculatorHelper$impl')
    const form = ${formLiteral(formSchema)}
    const appJSON = ${literal(application.slice(0, -1))} + ',"forms":[' + form + ']}'
    const currentUserJSON = ${jsonLiteral(withBirthday(currentUser))}
    const userEventIsAbout = ${jsonLiteral(withBirthday(userEventIsAbout))}
    const eventFormJSON = ${eventForm === formSchema ? 'form' : jsonLiteral(eventForm)}
    const eventToReCalc = ${jsonLiteral(entry)}
    const aggregateDate = ${jsonLiteral(aggregateData ?? null)}
    const calculator = new JSCalculatorHelper()
    const message = calculator.${method}(
      appJSON, currentUserJSON, userEventIsAbout, eventFormJSON, eventToReCalc, aggregateDate)
    reply('success', message, calculator.problems)
  } catch (error) {
    console.error(error)
    reply('error', error.message)
  }
  return true
})()`
}

/** A text as it may stand in any script: older ones end a line at U+2028, and an element ends at "</script>". */
const literal = (text: string) =>
  JSON.stringify(text).replaceAll(
    /[<\u2028\u2029]/g,
    (character) => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )

const jsonLiteral = (value: unknown) => literal(JSON.stringify(value))

const formLiterals = new WeakMap<FormSchema, string>()

/** A large form is written once, not at every key. */
function formLiteral(form: FormSchema) {
  const known = formLiterals.get(form) ?? jsonLiteral(form)
  formLiterals.set(form, known)
  return known
}

/** The engine reads milliseconds. Those of a date that cannot be read become null in JSON. */
const withBirthday = (person: Partial<UserRecord>) => ({
  ...person,
  dateOfBirth: parseISO(person.dateOfBirth ?? '').getTime(),
})
