import { openStore } from '../key-value'

import type { Credential, CredentialStore } from './contract'

export * from './contract'

/** For development: a browser has no credential store, so the entries stand readable in its local storage. */
const store = openStore('credentials')

const keyOf = (service: string, accessGroup = '') => `${accessGroup}/${service}`

export const credentials: CredentialStore = {
  async get(service, accessGroup) {
    const text = store.get(keyOf(service, accessGroup))
    const credential: Credential | null = JSON.parse(text ?? 'null')
    return credential
  },
  async set(service, credential, accessGroup) {
    store.set(keyOf(service, accessGroup), JSON.stringify(credential))
    return true
  },
  async remove(service, accessGroup) {
    store.remove(keyOf(service, accessGroup))
    return true
  },
  /** Nobody has to look for them: they go with the browser's data, as all else does. */
  services: async () => [],
}
