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

const isAndroid = Platform.OS === 'android'

/**
 * Where Android and expo-notifications put a message that has no channel. Nothing shows here: neither what comes for
 * somebody who has signed out, nor a second copy of what the script shows.
 */
const MUTE_CHANNELS = ['fcm_fallback_notification_channel', 'expo_notifications_fallback_notification_channel']

const increase = async () => System.setBadgeCountAsync((await System.getBadgeCountAsync()) + 1)
let lastIncrease: Promise<unknown> = Promise.resolve()

export const notifications: Notifications = {
  async createChannel({ id, name }) {
    if (!isAndroid) return
    const { DEFAULT, NONE } = System.AndroidImportance
    await System.setNotificationChannelAsync(id, { name, importance: DEFAULT })
    for (const muteId of MUTE_CHANNELS) {
      await System.setNotificationChannelAsync(muteId, { name: 'Miscellaneous', importance: NONE })
    }
  },

  async removeChannel(id) {
    if (isAndroid) await System.deleteNotificationChannelAsync(id)
    await System.dismissAllNotificationsAsync()
  },

  show: ({ title, body, color, channelId }) =>
    System.scheduleNotificationAsync({
      content: { title, body, color },
      trigger: isAndroid ? { channelId } : null,
    }),

  cancel: (id) => System.dismissNotificationAsync(id),

  async setBadgeCount(count) {
    // On Android, a count of 0 deletes all notifications.
    if (!isAndroid) await System.setBadgeCountAsync(count)
  },

  async increaseBadgeCount() {
    if (isAndroid) return
    lastIncrease = lastIncrease.then(increase, increase)
    await lastIncrease
  },

  onBackgroundEvent: (handler) =>
    handleInBackground({ onResponse: ({ notification }) => handler(notification.request.identifier) }),
}
