import { useOffline } from '@/offline'
import { useAuth } from '@/session'

import { usePushNotification } from './PushNotificationProvider'

/** The way out of an account: `logout`, after which the device gets no more of its messages. */
export function useSignOut() {
  const auth = useAuth()
  const offline = useOffline()
  const pushes = usePushNotification()
  return async (forgetsPin = false) => {
    await pushes.releaseDevice(offline.isOnline)
    await auth.logout(forgetsPin)
  }
}
