import { reaction } from 'mobx'
import { useEffect } from 'react'

import { logFailure } from '@/api'
import { useOffline } from '@/offline'
import { notifications } from '@/platform/notifications'
import { push } from '@/platform/push'
import { useAccounts, useAuth } from '@/session'

import { fireNotification } from './messages'
import { usePushNotification } from './PushNotificationProvider'

/**
 * Registers the device whenever somebody has signed in, and shows the messages that arrive in the foreground. While the
 * device is shared, others hold it than whom the messages are for: it gets none.
 */
export const NotificationsController = ({ isShared }: { isShared: boolean }) => {
  const offline = useOffline()
  const auth = useAuth()
  const accounts = useAccounts()
  const pushes = usePushNotification()

  useEffect(() => {
    void notifications.setBadgeCount(0)
    return push.onMessage(fireNotification)
  }, [])

  // Otherwise the next user would read their messages, and another site would go on sending them.
  useEffect(() => auth.setFarewell((isOnline, at) => pushes.releaseDevice(isOnline, at)), [auth, pushes])

  useEffect(
    () =>
      reaction(
        () => offline.isOnline,
        (isOnline) => {
          if (isOnline) pushes.forgetFormerOwner().catch((error: unknown) => logFailure('[PUSH]', error))
        },
        { fireImmediately: true },
      ),
    [offline, pushes],
  )

  useEffect(() => {
    if (isShared) {
      void pushes.releaseDevice(offline.isOnline)
      return undefined
    }
    return reaction(
      () => auth.isAuthed && accounts.currentAccount?.id,
      (isSignedIn) => {
        if (isSignedIn && accounts.currentAccount) void pushes.registerDevice(accounts.currentAccount)
      },
      { fireImmediately: true },
    )
  }, [accounts, auth, isShared, offline, pushes])

  return null
}
