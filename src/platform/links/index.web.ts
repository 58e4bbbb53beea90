import { localAddress } from '../http'

import { askAgain } from './askAgain'
import type { Links } from './contract'

export * from './contract'

/**
 * No link reaches an app in a browser, so the page's own address carries it: "/?link=kelvora%3A%2F%2Fmigrate…" starts
 * the app with one, and "#link=…", added to the address of the running app, hands it over.
 */
const linkIn = (query: string) => new URLSearchParams(query.slice(1)).get('link')
const initialLink = linkIn(location.search)

const canOpen = (address: string) => /^(https?|mailto|tel):/i.test(address)

let openPage: Window | null = null

export const links: Links = {
  initial: async () => initialLink,
  onIncoming(listener) {
    const read = () => {
      const link = linkIn(location.hash)
      if (link) listener(link)
    }
    addEventListener('hashchange', read)
    return () => removeEventListener('hashchange', read)
  },
  async open(address) {
    if (!canOpen(address)) throw new Error('The browser opens no app links')
    if (/^https?:/i.test(address)) window.open(localAddress(address), '_blank', 'noopener')
    else location.href = address
  },
  canOpen: async (address) => canOpen(address),
  async openInApp(address) {
    openPage = window.open(localAddress(askAgain(address)), '_blank', 'popup')
  },
  closeInApp() {
    openPage?.close()
    openPage = null
  },
  openSettings: async () => {},
}
