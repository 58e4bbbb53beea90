import { Linking, Platform } from 'react-native'
import * as WebBrowser from 'expo-web-browser'

import { createEvent } from '../event'

import { askAgain } from './askAgain'
import { takeRestart } from '../lifecycle/restart'

import type { Links } from './contract'

export * from './contract'

/** Browsers mend a link with a blank, as people write them. Android looks for an app that opens it as it stands. */
const withoutBlanks = (address: string) => address.trim().replaceAll(/\s/g, '%20')

/** A page with a session of its own can end at a web address from this version on. */
const HAS_OWN_SESSIONS = Platform.OS === 'ios' && Number.parseFloat(Platform.Version) >= 17.4

const returned = createEvent<string>()

export const links: Links = {
  initial: async () => (takeRestart() ? null : ((await Linking.getInitialURL()) ?? null)),
  onIncoming(listener) {
    const subscription = Linking.addEventListener('url', ({ url }) => listener(url))
    const stop = returned.subscribe(listener)
    return () => {
      subscription.remove()
      stop()
    }
  },
  async open(address) {
    await Linking.openURL(withoutBlanks(address))
  },
  canOpen: (address) => Linking.canOpenURL(withoutBlanks(address)),
  async openInApp(address, returnAddress) {
    if (!HAS_OWN_SESSIONS) {
      await WebBrowser.openBrowserAsync(askAgain(withoutBlanks(address)))
      return
    }
    const options = { preferEphemeralSession: true, preferUniversalLinks: true }
    const result = await WebBrowser.openAuthSessionAsync(withoutBlanks(address), returnAddress, options)
    if (result.type === 'success') returned.fire(result.url)
  },
  closeInApp() {
    if (HAS_OWN_SESSIONS) WebBrowser.dismissAuthSession()
    // Android's closes by itself when a link leads back into the app; iOS rejects when none is open.
    void Promise.resolve(WebBrowser.dismissBrowser()).catch(() => {})
  },
  openSettings: () => Linking.openSettings(),
}
