import { Linking } from 'react-native'
import * as WebBrowser from 'expo-web-browser'

import type { Links } from './contract'

export * from './contract'

/** Browsers mend a link with a blank, as people write them. Android looks for an app that opens it as it stands. */
const withoutBlanks = (address: string) => address.trim().replaceAll(/\s/g, '%20')

export const links: Links = {
  initial: async () => (await Linking.getInitialURL()) ?? null,
  onIncoming(listener) {
    const subscription = Linking.addEventListener('url', ({ url }) => listener(url))
    return () => subscription.remove()
  },
  async open(address) {
    await Linking.openURL(withoutBlanks(address))
  },
  canOpen: (address) => Linking.canOpenURL(withoutBlanks(address)),
  async openInApp(address) {
    await WebBrowser.openBrowserAsync(withoutBlanks(address))
  },
  closeInApp() {
    // Android's closes by itself when a link leads back into the app; iOS rejects when none is open.
    void Promise.resolve(WebBrowser.dismissBrowser()).catch(() => {})
  },
  openSettings: () => Linking.openSettings(),
}
