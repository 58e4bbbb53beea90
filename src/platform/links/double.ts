import { createEvent } from '../event'

import type { Links } from './contract'

export * from './contract'

const incoming = createEvent<string>()

/** What the app had opened, the newest last. */
export const openedLinks: string[] = []
/** Beginnings of the addresses that nothing on this device opens. */
export const unknownLinks: string[] = []
export const linkState = { initial: null as string | null, pageInApp: null as string | null, settingsOpened: 0 }

const isUnknown = (address: string) => unknownLinks.some((start) => address.startsWith(start))

export const links: Links = {
  initial: async () => linkState.initial,
  onIncoming: incoming.subscribe,
  async open(address) {
    if (isUnknown(address)) throw new Error('Nothing opens this address')
    openedLinks.push(address)
  },
  canOpen: async (address) => !isUnknown(address),
  async openInApp(address) {
    linkState.pageInApp = address
  },
  closeInApp() {
    linkState.pageInApp = null
  },
  async openSettings() {
    linkState.settingsOpened += 1
  },
}

/** The system hands the running app a link. */
export function receiveLink(link: string) {
  incoming.fire(link)
}
