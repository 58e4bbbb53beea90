import { useRef } from 'react'

import { useAppNavigation } from '@/navigation'
import { usePushNotification } from '@/push'

import { useAuth } from '../../KelvoraAuthProvider'
import { useBusyStep } from '../parts/useBusyStep'

/** The way out for somebody who can't give a second factor. Nobody stays half signed in. */
export function useCancelSignIn() {
  const auth = useAuth()
  const navigation = useAppNavigation()
  const pushes = usePushNotification()
  const { isBusy: isCancelling, run } = useBusyStep()
  /** Read by steps whose answer arrives later. */
  const isCancelled = useRef(false)

  const cancel = () =>
    run(async () => {
      isCancelled.current = true
      await pushes.releaseDevice()
      await auth.logout()
      navigation.navigate('Login')
    })
  return { cancel, isCancelled, isCancelling }
}
