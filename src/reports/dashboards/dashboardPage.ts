import { readJSON, readNumber, readRecord } from '@/api'

/** What a dashboard's page asks the app to open. */
export interface RecordRequest {
  eventId: number
  formId: number
  userId: number
}

/** Nothing for a text that asks for no record. */
export function readRecordRequest(message: string): RecordRequest | undefined {
  const { type, payload } = readRecord<{ type: unknown; payload: unknown }>(readJSON(message))
  if (type !== 'DBB-redirect-to-event') return undefined
  const { eventID, formID, userID } = readRecord<Record<string, unknown>>(payload)
  const [eventId, formId, userId] = [eventID, formID, userID].map((id) => readNumber(Number(id)))
  return eventId && formId && userId ? { eventId, formId, userId } : undefined
}

/** Charts of this service stand inside the pages of dashboards. What follows a "?" could be anybody's. */
const isEmbeddedChart = (address: string) => /^https?:/i.test(address) && /^[^?#]*tableau/i.test(address)

/** Whether an address may open in a dashboard's place. All others open outside the app, once the user has agreed. */
export const staysInside = (address: string, isKelvoraURL: (address: string) => boolean) =>
  address === '' || /^about:/i.test(address) || isKelvoraURL(address) || isEmbeddedChart(address)
