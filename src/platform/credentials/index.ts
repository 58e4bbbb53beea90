import * as Keychain from 'react-native-keychain'

import type { CredentialStore } from './contract'

export * from './contract'

/** Stands for an empty secret, which Android refuses. */
const NO_SECRET = '\u0000'

/** The system also wakes the app while the phone is locked. In a backup the entries would get to other phones. */
const accessible = Keychain.ACCESSIBLE.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY

const entry = (service: string, accessGroup?: string) => ({ service, ...(accessGroup && { accessGroup }) })

export const credentials: CredentialStore = {
  async get(service, accessGroup) {
    const found = await Keychain.getGenericPassword(entry(service, accessGroup))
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
