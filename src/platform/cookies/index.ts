import CookieManager from '@preeternal/react-native-cookie-manager'
import { Platform } from 'react-native'

import { localAddress } from '../http'

import type { CookieStore } from './contract'

export * from './contract'

/** iOS has one store for requests and another for pages; private pages start with the cookies of the first. */
const stores = Platform.OS === 'ios' ? (['webKit', 'foundation'] as const) : (['webKit'] as const)
const pages = { iosCookieStore: 'webKit' } as const

export const cookies: CookieStore = {
  async get(address) {
    const found = await CookieManager.getAsArray(localAddress(address), pages)
    return Object.fromEntries(found.map(({ name, value }) => [name, value]))
  },

  async set(address, name, value) {
    const local = localAddress(address)
    // A development server on this network has no certificate, and would not get a secure one.
    const cookie = { name, value, path: '/', secure: local.startsWith('https:') }
    const answers = stores.map((iosCookieStore) => CookieManager.set(local, cookie, { iosCookieStore }))
    return (await Promise.all(answers)).every(Boolean)
  },

  async clear() {
    await CookieManager.clearAllStores()
  },
}
