import * as SystemClipboard from 'expo-clipboard'
import { Platform } from 'react-native'

import type { Clipboard } from './contract'

export * from './contract'

/** Milliseconds: enough to find the place in another app. */
const SECRET_STAYS = 10 * 60_000

/** Android knows no date for it. Most of its versions forget a secret by themselves, but after an hour. */
const forgetLater = (text: string) =>
  setTimeout(async () => {
    if ((await SystemClipboard.getStringAsync()) === text) await SystemClipboard.setStringAsync('')
  }, SECRET_STAYS)

export const clipboard: Clipboard = {
  async write(text) {
    await SystemClipboard.setStringAsync(text)
  },
  async writeSecret(text) {
    await SystemClipboard.setStringAsync(text, {
      android: { isSensitive: true },
      ios: { expiresAt: new Date(Date.now() + SECRET_STAYS), localOnly: true },
    })
    if (Platform.OS === 'android') forgetLater(text)
  },
  read: () => SystemClipboard.getStringAsync(),
  hasText: () => SystemClipboard.hasStringAsync(),
  onChange(listener) {
    const subscription = SystemClipboard.addClipboardListener(listener)
    return () => subscription.remove()
  },
}
