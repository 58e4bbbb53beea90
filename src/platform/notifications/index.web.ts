import type { Notifications } from './contract'

export * from './contract'

/** No message reaches a browser, so there is nothing to show either. */
export const notifications: Notifications = {
  createChannel: async () => {},
  removeChannel: async () => {},
  show: async () => '',
  cancel: async () => {},
  setBadgeCount: async () => {},
  increaseBadgeCount: async () => {},
  onBackgroundEvent: () => {},
}
