import { createEvent } from '../event'
import { network } from '../network/double'
import { notifications } from '../notifications/double'

import type { Push, PushMessage } from './contract'

export * from './contract'

/** An Android phone: iPhones give up a token without a connection, too. */
export const pushState = { isAllowed: true, token: 'test-token' }

const message = createEvent<PushMessage>()
let backgroundHandler: (message: PushMessage) => void = () => {}

export const push: Push = {
  requestPermission: async () => pushState.isAllowed,
  token: async () => pushState.token,
  async giveUpToken() {
    if (!(await network.current()).isConnected) throw new Error('The push service does not answer')
    pushState.token += '+'
  },
  onMessage: message.subscribe,
  onBackgroundMessage(handler) {
    backgroundHandler = handler
  },
}

export const receiveMessage = message.fire
export const receiveMessageInBackground = (received: PushMessage) => backgroundHandler(received)

/** Most messages are shown by the system while the app isn't: no script is asked. */
export async function showBySystem(title: string, token: string) {
  if (token === pushState.token) await notifications.show({ title, body: '', channelId: 'kelvora', color: '' })
}
