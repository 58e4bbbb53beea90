import { createEvent } from '../event'

import type { Push, PushMessage } from './contract'

export * from './contract'

export const pushState = { isAllowed: true, token: 'test-token' }

const message = createEvent<PushMessage>()
let backgroundHandler: (message: PushMessage) => void = () => {}

export const push: Push = {
  requestPermission: async () => pushState.isAllowed,
  token: async () => pushState.token,
  onMessage: message.subscribe,
  onBackgroundMessage(handler) {
    backgroundHandler = handler
  },
}

export const receiveMessage = message.fire
export const receiveMessageInBackground = (received: PushMessage) => backgroundHandler(received)
