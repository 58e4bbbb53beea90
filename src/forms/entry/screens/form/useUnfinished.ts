import { useEffect, useEffectEvent, useRef, useState } from 'react'

import { useKioskMode } from '@/kiosk'
import { useUnfinishedForms } from '@/offline'
import { type UnfinishedKey, useSecureStorage } from '@/storage'

import type { OpenForm } from '../../open/OpenForm'
import { isOfSameEntry, keepUnfinished } from '../../open/unfinished'

/**
 * What is typed into the form outlasts the app, and somebody else at work on the device. At a kiosk it doesn't: whoever
 * comes next would see it. Gives what to call when the user discards it.
 */
export function useUnfinished({ ready, request }: OpenForm, givenKey?: UnfinishedKey) {
  const unfinished = useUnfinishedForms()
  // A session that ends closes the account's store and takes kiosk mode along, and the form stays open.
  const [{ isKiosk }] = useState(useKioskMode())
  const [storage] = useState(useSecureStorage().storage)
  const [key, setKey] = useState<UnfinishedKey>(() => givenKey ?? `unfinished/${Date.now()}`)
  const isDiscarded = useRef(false)
  const isKept = ready !== null && !ready.viewModel.isReadOnly && storage !== null && !isKiosk

  // Whoever opens a form that they had begun before chooses between the two.
  const askForEarlier = useEffectEvent(() => {
    if (!ready || givenKey) return
    const isMeant = isOfSameEntry(ready, request)
    unfinished.ask({ isMeant, goOn: (_, earlierKey) => setKey(earlierKey) })
  })
  useEffect(() => {
    if (isKept) askForEarlier()
  }, [isKept])

  useEffect(() => {
    if (!isKept) return undefined
    const letGo = unfinished.hold(key)
    const end = keepUnfinished(ready, request, storage, key)
    return () => {
      end(isDiscarded.current)
      letGo()
    }
  }, [isKept, key, ready, request, storage, unfinished])
  return () => {
    isDiscarded.current = true
  }
}
