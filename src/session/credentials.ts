import { logFailure, readJSON } from '@/api'
import { AppConfig } from '@/config'
import { credentials } from '@/platform/credentials'
import { device } from '@/platform/device'
import type { ProfileCredentials } from '@/storage'

type Fields = Omit<ProfileCredentials, 'password'>
type Changes = { [Field in keyof Fields]?: Fields[Field] | undefined }
type Credentials = ProfileCredentials & { password: string }

const OWN = `${AppConfig.APP_NAME}:`
const HANDOVER = `${OWN}migration:`

const serviceOf = (accountId: number) => `${OWN}${accountId}`
const handoverServiceOf = (userId: number | string) => `${HANDOVER}${userId}`

/** A parser quotes the text that it stumbles over, and here that text holds a PIN and tokens. */
const logCredentialFailure = (error: unknown) =>
  logFailure('[CREDENTIALS]', error instanceof SyntaxError ? 'An entry is no valid JSON' : error)

async function read(service: string, accessGroup?: string): Promise<Credentials | null> {
  try {
    const entry = await credentials.get(service, accessGroup)
    return entry && { ...JSON.parse(entry.username), password: entry.secret }
  } catch (error) {
    logCredentialFailure(error)
    return null
  }
}

async function remove(service: string, accessGroup?: string) {
  try {
    return await credentials.remove(service, accessGroup)
  } catch (error) {
    logCredentialFailure(error)
    return false
  }
}

/*
 * What a saved account signs in with. Its fields stand in the user-name slot of the system's entry, the password in the
 * secret slot and nowhere else. Nothing here throws: a store that fails reads as no entry, and a write tells false.
 */

async function write(accountId: number, fields: Changes, password: string) {
  try {
    return await credentials.set(serviceOf(accountId), { username: JSON.stringify(fields), secret: password })
  } catch (error) {
    logCredentialFailure(error)
    return false
  }
}

let newestChange: Promise<unknown> = Promise.resolve()

/** A change writes the whole entry as it has read it, so each waits for the one before. None of them rejects. */
function inTurn<Result>(change: () => Promise<Result>): Promise<Result> {
  const turn = newestChange.then(change)
  newestChange = turn
  return turn
}

export const getProfileCredentialsFromKeychain = async (accountId: number | undefined) =>
  accountId ? read(serviceOf(accountId)) : null

/** Whether the device is sure to have nothing readable of the account. A store that fails now may have it the next time. */
export async function hasLostCredentials(accountId: number) {
  try {
    return readJSON((await credentials.get(serviceOf(accountId)))?.username ?? '') === undefined
  } catch (error) {
    logCredentialFailure(error)
    return false
  }
}

/** Replaces the entry that the account has. */
export const saveProfileCredentialsInKeychain = async (
  accountId: number | undefined,
  fields: Changes,
  password = '',
) => {
  if (!accountId || !fields.url || !fields.username) return false
  return inTurn(() => write(accountId, fields, password))
}

/**
 * Without a password, or with an empty one, the stored one stays. Changes that depend on what is stored are worked out
 * from it. False for an account without an entry.
 */
export const updateProfileCredentialsInKeychain = async (
  accountId: number | undefined,
  changes: Changes | ((stored: Credentials) => Changes),
  newPassword?: string,
) => {
  if (!accountId) return false
  return inTurn(async () => {
    const stored = await read(serviceOf(accountId))
    if (!stored) return false
    const { password, ...fields } = stored
    const changed = typeof changes === 'function' ? changes(stored) : changes
    return write(accountId, { ...fields, ...changed }, newPassword || password)
  })
}

export const addPersistentTokenToProfile = (accountId: number, persistentToken: string) =>
  updateProfileCredentialsInKeychain(accountId, { persistentToken })

export const clearProfileTokens = (accountId: number | undefined) =>
  updateProfileCredentialsInKeychain(accountId, { persistentToken: '', sessionToken: '' })

export const addPinCodeToProfile = (accountId: number, pinCode: string) =>
  updateProfileCredentialsInKeychain(accountId, { pinCode, wrongPins: 0 })

export const updateProfilePassword = (accountId: number, password: string) =>
  updateProfileCredentialsInKeychain(accountId, {}, password)

export const removeProfileCredentialsFromKeychain = async (accountId: number | undefined) =>
  accountId ? inTurn(() => remove(serviceOf(accountId))) : false

/** What the former kiosk app left for its user, in the credential group of the maker's apps. Only iOS has such groups. */
export const getSharedCredentialsFromKeychain = async (userId: number | string | undefined) =>
  userId && device.platform === 'ios' ? read(handoverServiceOf(userId), AppConfig.ACCESS_GROUP) : null

export const removeSharedCredentialsFromKeychain = async (userId: number | string | undefined) =>
  userId ? remove(handoverServiceOf(userId), AppConfig.ACCESS_GROUP) : false

/**
 * An iPhone keeps an app's credentials when the app is removed, for whoever installs it next. An account's id is the time
 * at which it was made, so those older than this installation are left over from another one.
 */
export async function removeLeftoverCredentials() {
  try {
    const installedAt = await device.installedAt()
    const services = await credentials.services()
    const leftovers = services.filter((service) => {
      const accountId = service.startsWith(OWN) && Number(service.slice(OWN.length))
      return accountId && accountId < installedAt
    })
    await Promise.all(leftovers.map((service) => credentials.remove(service)))
  } catch (error) {
    logCredentialFailure(error)
  }
}
