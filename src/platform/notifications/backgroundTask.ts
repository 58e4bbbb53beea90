import { type NotificationResponse, type NotificationTaskPayload, registerTaskAsync } from 'expo-notifications'
import { defineTask } from 'expo-task-manager'

import { lifecycle } from '../lifecycle'

type Message = Exclude<NotificationTaskPayload, NotificationResponse>

/** The system runs one task for messages and for what the user does with notifications, also when the app is closed. */
const TASK = 'notifications'

const handlers: { onMessage?: (message: Message) => void; onResponse?: (response: NotificationResponse) => void } = {}

defineTask<NotificationTaskPayload>(TASK, async ({ data }) => {
  if ('actionIdentifier' in data) handlers.onResponse?.(data)
  // In the foreground the listeners have it already, and one with a notification part is on the screen by now.
  else if (lifecycle.state !== 'active' && !data.notification) handlers.onMessage?.(data)
})

export function handleInBackground(added: typeof handlers) {
  Object.assign(handlers, added)
  registerTaskAsync(TASK).catch((error: unknown) => console.warn('No background notifications:', error))
}
