import { formatUrl, isRecord, kelvoraAPI, logFailure, readList, readRecord } from '@/api'
import type { WhileWanted } from '@/state'
import type { EncryptedPayload } from '@/storage'

import type { Auth } from './Auth'
import { decryptData, generateEncryptionKey } from './encryption'
import type { SignInResult } from './entrance'
import { connectBeside } from './siteConnection'

/** What the former kiosk app puts into the link that opens this app. */
export interface KioskMigrationPayload {
  /** Names the password and the PIN that it has left on an iOS device. */
  userId?: number | string
  /** The same on an Android device. */
  app?: string
  URL: string
  username: string
  rememberMe?: boolean
  settings?: {
    hiddenForms?: number[]
    /** "tile" for a grid. */
    athleteSelectionView?: string
  }
  bleModel?: { bluetoothEnabled?: boolean; devices?: { id: string; name: string }[] }
}

/** What the former mobile app hands over, locked with the PIN that its user had there. */
interface AthleteMigrationPayload {
  username: string
  server: string
  site: string
  /** Not a password: the token with which this device signs in. */
  password: string
  /** The server knows the token by it. */
  deviceId: string
  settings?: {
    favoriteDashboards?: number[]
    offlineFormIds?: number[]
    calendarSortChronological?: boolean
    offlineMobileDataEnabled?: boolean
    healthKitEnabledForms?: string[]
    biometricLoginEnabled?: boolean
  }
  pin?: string
}

const hasTexts = (value: unknown, fields: readonly string[]) => {
  const record = readRecord<Record<string, unknown>>(value)
  return fields.every((field) => typeof record[field] === 'string' && record[field] !== '')
}

/** The lists of a part that may be missing, as may each of them. */
const hasLists = (part: unknown, fields: readonly string[]) => {
  const record = readRecord<Record<string, unknown>>(part ?? {})
  return isRecord(part ?? {}) && fields.every((field) => Array.isArray(record[field] ?? []))
}

function isKioskPayload(value: unknown): value is KioskMigrationPayload {
  const { bleModel, settings } = readRecord<KioskMigrationPayload>(value)
  const devices = readList(readRecord<{ devices: unknown }>(bleModel).devices)
  return (
    hasTexts(value, ['URL', 'username']) &&
    hasLists(settings, ['hiddenForms']) &&
    hasLists(bleModel, ['devices']) &&
    devices.every((device) => hasTexts(device, ['id', 'name']))
  )
}

const isAthletePayload = (value: unknown): value is AthleteMigrationPayload =>
  hasTexts(value, ['username', 'server', 'site', 'password', 'deviceId']) &&
  hasLists(readRecord<AthleteMigrationPayload>(value).settings, [
    'favoriteDashboards',
    'offlineFormIds',
    'healthKitEnabledForms',
  ])

/** The "migration" parameter of a link; null for one that the former kiosk app can't have written. */
export function readKioskHandover(migration: string): KioskMigrationPayload | null {
  try {
    const payload: unknown = JSON.parse(decodeURIComponent(migration))
    return isKioskPayload(payload) ? payload : null
  } catch {
    return null
  }
}

/** Rejects for a wrong PIN. */
export async function readAthleteHandover(handover: EncryptedPayload, pin: string): Promise<AthleteMigrationPayload> {
  const payload = await decryptData(handover, await generateEncryptionKey(pin))
  if (!isAthletePayload(payload)) throw new Error('The former app handed over no complete sign-in')
  if (!kelvoraAPI.isValidKelvoraURL(formatUrl(`${payload.server}/${payload.site}`, true))) {
    throw new Error('The former app handed over no site address')
  }
  return payload
}

/** Signs in as the user of the former mobile app. Whatever goes wrong gives false, a wrong PIN as well. */
export async function handleAthleteMigrationLogin(
  { fetchApplicationDetails, persistentLogin }: Pick<Auth, 'fetchApplicationDetails' | 'persistentLogin'>,
  handover: EncryptedPayload,
  pin: string,
  whileWanted: WhileWanted,
): Promise<SignInResult> {
  try {
    const { username, server, site, password, deviceId } = await whileWanted(readAthleteHandover(handover, pin))
    const at = connectBeside(`${server}/${site}`)
    // The answer brings the session on which the device signs in.
    await whileWanted(fetchApplicationDetails(at))
    return await persistentLogin(username, at.sessionToken, password, deviceId, at)
  } catch (error) {
    // A parser quotes the text that it stumbles over, and here that text holds a token.
    logFailure('[MIGRATION]', error instanceof SyntaxError ? 'The hand-over is no valid JSON' : error)
    return false
  }
}
