import { logFailure } from '@/api'
import { AppConfig } from '@/config'
import { credentials } from '@/platform/credentials'
import { device } from '@/platform/device'
import { type ProfileCredentials, storedCredentials } from '@/storage'

type Fields = Omit<ProfileCredentials, 'password'>
type Changes = { [Field in keyof Fields]?: Fields[Field] | undefined }
type Credentials = ProfileCredentials & { password: string }

const OWN = `${AppConfig.APP_NAME}:`
const HANDOVER = `${OWN}migration:`

const serviceOf = (accountId: number) => `${OWN}${accountId}`
const handoverServiceOf = (userId: number | string) => `${HANDOVER}${userId}`

/** Nothing for an entry that is missing or damaged. Rejects when the device can't tell now. */
async function find(service: string, accessGroup?: string): Promise<Credentials | null> {
  const entry = await credentials.get(service, accessGroup)
  try {
    const fields = entry && storedCredentials(JSON.parse(entry.username), () => {})
    return fields ? { ...fields, password: entry.secret } : null
  } catch {
    // The parser would quote what it stumbles over, and that holds a PIN and tokens.
    logFailure('[CREDENTIALS]', 'An entry is no valid JSON')
    return null
  }
}

async function read(service: string, accessGroup?: string) {
  try {
    return await find(service, accessGroup)
  } catch (error) {
    logFailure('[CREDENTIALS]', error)
    return null
  }
}

async function remove(service: string, accessGroup?: string) {
  try {
    return await credentials.remove(service, accessGroup)
  } catch (error) {
    logFailure('[CREDENTIALS]', error)
    return false
  }
}

/*
 * What a saved account signs in with. Its fields stand in the user-name slot of the system's entry, the password in the
 * secret slot and nowhere else. A store that fails reads as no entry, and a write tells false: whoever would change
 * something because there is no entry asks `findProfileCredentials` or `hasLostCredentials`.
 */

async function write(accountId: number, fields: Changes, password: string) {
  try {
    return await credentials.set(serviceOf(accountId), { username: JSON.stringify(fields), secret: password })
  } catch (error) {
    logFailure('[CREDENTIALS]', error)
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

/** Rejects when the device can't tell now what it has of the account. */
export const findProfileCredentials = (accountId: number) => find(serviceOf(accountId))

/** Whether the device is sure to have nothing readable of the account, or not this. The next time a store may not fail. */
export async function hasLostCredentials(accountId: number, field: 'password' | 'pinCode' | 'username' = 'username') {
  try {
    return !(await findProfileCredentials(accountId))?.[field]
  } catch (error) {
    logFailure('[CREDENTIALS]', error)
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
 * An iPhone keeps an app's credentials when the app is removed, for whoever installs it next. At the first start no account
 * of this installation is there yet, so all of them are left over. An update also starts for a first time, though: the
 * version before made an account's id from the time, and what it has saved since it was installed stays.
 */
export const removeLeftoverCredentials = () =>
  inTurn(async () => {
    try {
      const installedAt = await device.installedAt()
      const services = await credentials.services()
      const leftovers = services.filter((service) => {
        const accountId = service.startsWith(OWN) && Number(service.slice(OWN.length))
        return accountId && !(accountId >= installedAt && accountId <= Date.now())
      })
      await Promise.all(leftovers.map((service) => credentials.remove(service)))
    } catch (error) {
      logFailure('[CREDENTIALS]', error)
    }
  })
