import { type NotificationResponse, type NotificationTaskPayload, registerTaskAsync } from 'expo-notifications'
import { defineTask } from 'expo-task-manager'
import { Platform } from 'react-native'

import { lifecycle } from '../lifecycle'

/** The system runs one task for messages and for what the user does with notifications, also when the app is closed. */
const TASK = 'notifications'

const handlers: {
  onMessage?: (content: Readonly<Record<string, unknown>>) => void
  onResponse?: (response: NotificationResponse) => void
} = {}

defineTask<NotificationTaskPayload>(TASK, async ({ data }) => {
  if ('actionIdentifier' in data) handlers.onResponse?.(data)
  // In the foreground the listeners have it already.
  else if (lifecycle.state === 'active') return
  // What an iPhone has shown by itself comes here, too. Android brings only what it leaves to the app.
  else if (Platform.OS === 'android' || !data.notification) handlers.onMessage?.(data.notification ?? data.data)
})

export function handleInBackground(added: typeof handlers) {
  Object.assign(handlers, added)
  registerTaskAsync(TASK).catch((error: unknown) => console.warn('No background notifications:', error))
}
