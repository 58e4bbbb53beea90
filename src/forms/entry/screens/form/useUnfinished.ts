import { useEffect, useRef, useState } from 'react'

import { useKioskMode } from '@/kiosk'
import { postponeUnfinished, type UnfinishedKey, useSecureStorage } from '@/storage'

import { isTakenAway } from '../../open/formRequest'
import type { OpenForm } from '../../open/OpenForm'
import { keepUnfinished } from '../../open/unfinished'

/**
 * What is typed into the form outlasts the app, and somebody else at work on the device. At a kiosk it doesn't: whoever
 * comes next would see it. Gives what to call when the user discards it.
 */
export function useUnfinished({ failure, ready, request }: OpenForm, givenKey?: UnfinishedKey) {
  const { isKiosk } = useKioskMode()
  // A session that ends closes the account's store, and the form stays open.
  const [storage] = useState(useSecureStorage().storage)
  const [key] = useState<UnfinishedKey>(() => givenKey ?? `unfinished/${Date.now()}`)
  const isDiscarded = useRef(false)
  const isOutOfReach = ready ? ready.viewModel.isReadOnly : isTakenAway(failure)
  useEffect(() => {
    if (isOutOfReach && storage) postponeUnfinished(storage, key)
  }, [isOutOfReach, key, storage])
  useEffect(() => {
    if (!ready || ready.viewModel.isReadOnly || !storage || isKiosk) return undefined
    const end = keepUnfinished(ready, request, storage, key)
    return () => end(isDiscarded.current)
  }, [isKiosk, key, ready, request, storage])
  return () => {
    isDiscarded.current = true
  }
}
