import * as System from 'expo-notifications'
import { Platform, Settings } from 'react-native'

import { handleInBackground } from '../notifications/backgroundTask'

import type { Push, PushMessage } from './contract'

export * from './contract'

/** Messages that are nothing but data have their text as "message", too. */
const messageOf = ({ title, message, body = message }: Readonly<Record<string, unknown>>): PushMessage => ({
  ...(typeof title === 'string' && { title }),
  ...(typeof body === 'string' && { body }),
})

export const push: Push = {
  async requestPermission() {
    const { granted, ios } = await System.requestPermissionsAsync()
    return granted || ios?.status === System.IosAuthorizationStatus.PROVISIONAL
  },

  async token() {
    const { data } = await System.getDevicePushTokenAsync()
    return String(data)
  },

  async giveUpToken() {
    // The app's native part reads this when it exchanges Apple's token for one of Firebase.
    if (Platform.OS === 'ios') Settings.set({ isPushTokenGivenUp: true })
    await System.unregisterForNotificationsAsync()
  },

  onMessage(listener) {
    const subscription = System.addNotificationReceivedListener(({ request: { trigger, content } }) => {
      // The app's own notifications arrive here too.
      if (trigger && 'type' in trigger && trigger.type === 'push') listener(messageOf({ ...content }))
    })
    return () => subscription.remove()
  },

  onBackgroundMessage: (handler) => handleInBackground({ onMessage: (content) => handler(messageOf(content)) }),
}
