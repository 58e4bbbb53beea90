import * as Keychain from 'react-native-keychain'

import type { CredentialStore } from './contract'

export * from './contract'

/** Stands for an empty secret, which Android refuses. */
const NO_SECRET = '\u0000'

const entry = (service: string, accessGroup?: string) => ({ service, ...(accessGroup && { accessGroup }) })

export const credentials: CredentialStore = {
  async get(service, accessGroup) {
    const found = await Keychain.getGenericPassword(entry(service, accessGroup))
    if (!found) return null
    return { username: found.username, secret: found.password === NO_SECRET ? '' : found.password }
  },
  async set(service, { username, secret }, accessGroup) {
    return Boolean(await Keychain.setGenericPassword(username, secret || NO_SECRET, entry(service, accessGroup)))
  },
  remove: (service, accessGroup) => Keychain.resetGenericPassword(entry(service, accessGroup)),
}
