import * as Keychain from 'react-native-keychain'

import { keystoreFailures } from '../key-value/keystoreFailures'

import type { CredentialStore } from './contract'

export * from './contract'

/** Stands for an empty secret, which Android refuses. */
const NO_SECRET = '\u0000'

/** The system also wakes the app while the phone is locked. In a backup the entries would get to other phones. */
const accessible = Keychain.ACCESSIBLE.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY

const entry = (service: string, accessGroup?: string) => ({ service, ...(accessGroup && { accessGroup }) })

/** An entry that the system has lost the key of goes: whatever is written in its place gets a new one. */
async function find(place: ReturnType<typeof entry>) {
  try {
    const found = await Keychain.getGenericPassword(place)
    keystoreFailures.end(place.service)
    return found
  } catch (failure) {
    if (!keystoreFailures.add(place.service)) throw failure
    await Keychain.resetGenericPassword(place)
    keystoreFailures.end(place.service)
    return false
  }
}

export const credentials: CredentialStore = {
  async get(service, accessGroup) {
    const found = await find(entry(service, accessGroup))
    if (!found) return null
    return { username: found.username, secret: found.password === NO_SECRET ? '' : found.password }
  },
  async set(service, { username, secret }, accessGroup) {
    const options = { ...entry(service, accessGroup), accessible }
    return Boolean(await Keychain.setGenericPassword(username, secret || NO_SECRET, options))
  },
  remove: (service, accessGroup) => Keychain.resetGenericPassword(entry(service, accessGroup)),
  services: () => Keychain.getAllGenericPasswordServices(),
}
