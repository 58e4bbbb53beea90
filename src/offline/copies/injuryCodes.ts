import { isRecord, performKelvoraRequest, readRecord, readText } from '@/api'
import type { OSIICSEntry } from '@/storage'

/** The server's codes of injuries and illnesses. They come as a list or as a record of its members. */
export async function fetchInjuryCodes(): Promise<readonly OSIICSEntry[]> {
  const reply = await performKelvoraRequest(null, 'GET', 'api/v3/forms/osiics')
  return Object.values(isRecord(reply) ? reply : {}).flatMap((value) => {
    const { code, bodyPart, diagnosis } = readRecord<OSIICSEntry>(value)
    const name = readText(code)
    return name ? [{ code: name, bodyPart: readText(bodyPart) ?? '', diagnosis: readText(diagnosis) ?? '' }] : []
  })
}
