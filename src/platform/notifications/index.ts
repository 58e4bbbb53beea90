import * as System from 'expo-notifications'
import { Platform } from 'react-native'

import { handleInBackground } from './backgroundTask'
import type { Notifications } from './contract'

export * from './contract'

/** In the foreground the system shows only what the app itself made: it makes one for every message that arrives. */
System.setNotificationHandler({
  async handleNotification({ request }) {
    const isOwn = !(request.trigger && 'type' in request.trigger && request.trigger.type === 'push')
    return { shouldShowBanner: isOwn, shouldShowList: isOwn, shouldPlaySound: false, shouldSetBadge: false }
  },
})

const increase = async () => System.setBadgeCountAsync((await System.getBadgeCountAsync()) + 1)
let lastIncrease: Promise<unknown> = Promise.resolve()

export const notifications: Notifications = {
  async createChannel({ id, name }) {
    if (Platform.OS !== 'android') return
    await System.setNotificationChannelAsync(id, { name, importance: System.AndroidImportance.DEFAULT })
  },

  show: ({ title, body, color, channelId }) =>
    System.scheduleNotificationAsync({
      content: { title, body, color },
      trigger: Platform.OS === 'android' ? { channelId } : null,
    }),

  cancel: (id) => System.dismissNotificationAsync(id),

  async setBadgeCount(count) {
    await System.setBadgeCountAsync(count)
  },

  async increaseBadgeCount() {
    lastIncrease = lastIncrease.then(increase, increase)
    await lastIncrease
  },

  onBackgroundEvent: (handler) =>
    handleInBackground({ onResponse: ({ notification }) => handler(notification.request.identifier) }),
}
