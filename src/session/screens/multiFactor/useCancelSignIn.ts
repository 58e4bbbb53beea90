import { useRef } from 'react'

import { useAppNavigation } from '@/navigation'

import { useAccounts } from '../../AccountsProvider'
import { useAuth } from '../../KelvoraAuthProvider'
import { useBusyStep } from '../parts/useBusyStep'

/** The way out for somebody who can't give a second factor. Nobody stays half signed in. */
export function useCancelSignIn() {
  const navigation = useAppNavigation()
  const accounts = useAccounts()
  const auth = useAuth()
  const { isBusy: isCancelling, run } = useBusyStep()
  /** Read by steps whose answer arrives later. */
  const isCancelled = useRef(false)

  const cancel = () =>
    run(async () => {
      isCancelled.current = true
      await auth.leave()
      navigation.navigate(accounts.signInScreen)
    })
  return { cancel, isCancelled, isCancelling }
}
