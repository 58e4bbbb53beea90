/*
 * Answers for push messages in a browser: permission is refused, asking for a token rejects, and
 * the message handlers are never called.
 */
import type { Push } from './contract'

export * from './contract'

/** No push service reaches a browser. */
export const push: Push = {
  requestPermission: async () => false,
  token: () => Promise.reject(new Error('A browser has no push token')),
  giveUpToken: async () => {},
  onMessage: () => () => {},
  onBackgroundMessage: () => {},
}
