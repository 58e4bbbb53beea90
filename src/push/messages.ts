import { logFailure } from '@/api'
import { AppConfig } from '@/config'
import { notifications } from '@/platform/notifications'
import { push, type PushMessage } from '@/platform/push'
import { defaultStorage } from '@/storage'

/** Shows a push message and counts it on the app's icon. */
export const fireNotification = (message: PushMessage) => {
  if (defaultStorage.get('isPushMuted')) return
  const notification = {
    title: message.title || AppConfig.displayName,
    body: message.body ?? '',
    channelId: 'kelvora',
    color: AppConfig.DEFAULT_THEME.brand,
  }
  Promise.all([notifications.increaseBadgeCount(), notifications.show(notification)]).catch((error: unknown) =>
    logFailure('[PUSH]', error),
  )
}

/** For messages and presses that reach the app while it isn't shown. Called once, before the root is registered. */
export const registerBackgroundHandlers = () => {
  push.onBackgroundMessage(fireNotification)
  notifications.onBackgroundEvent((id) => void notifications.cancel(id))
}
