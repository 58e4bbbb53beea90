import { localAddress } from '../http'

import type { Links } from './contract'

export * from './contract'

/** No link starts an app in a browser, so the page's own address can carry one: "/?link=kelvora%3A%2F%2Fmigrate…". */
const initialLink = new URLSearchParams(location.search).get('link')

const canOpen = (address: string) => /^(https?|mailto|tel):/i.test(address)

let openPage: Window | null = null

export const links: Links = {
  initial: async () => initialLink,
  onIncoming: () => () => {},
  async open(address) {
    if (!canOpen(address)) throw new Error('The browser opens no app links')
    if (/^https?:/i.test(address)) window.open(localAddress(address), '_blank', 'noopener')
    else location.href = address
  },
  canOpen: async (address) => canOpen(address),
  async openInApp(address) {
    openPage = window.open(localAddress(address), '_blank', 'popup')
  },
  closeInApp() {
    openPage?.close()
    openPage = null
  },
  openSettings: async () => {},
}
