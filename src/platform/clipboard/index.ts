import * as SystemClipboard from 'expo-clipboard'

import type { Clipboard } from './contract'

export * from './contract'

export const clipboard: Clipboard = {
  async write(text) {
    await SystemClipboard.setStringAsync(text)
  },
  read: () => SystemClipboard.getStringAsync(),
  hasText: () => SystemClipboard.hasStringAsync(),
  onChange(listener) {
    const subscription = SystemClipboard.addClipboardListener(listener)
    return () => subscription.remove()
  },
}
