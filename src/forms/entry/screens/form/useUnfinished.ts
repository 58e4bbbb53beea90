import { StackActions, useRoute } from '@react-navigation/native'
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'

import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { type FormViewParams, navigationRef, useAppNavigation } from '@/navigation'
import { useOfflineQueue, useUnfinishedForms } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { useSecureStorage } from '@/storage'

import { isTakenAway } from '../../open/formRequest'
import type { OpenForm } from '../../open/OpenForm'
import { describeScreen, isSameEntry, isSameLink, keepUnfinished, showUnfinished } from '../../open/unfinished'

/**
 * What is typed into the form outlasts the app, and somebody else at work on the device. At a kiosk it doesn't: whoever
 * comes next would see it. Gives what to call when the user discards it.
 */
export function useUnfinished(openForm: OpenForm) {
  const { ready, request, unfinishedKey: key } = openForm
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const queue = useOfflineQueue()
  const unfinished = useUnfinishedForms()
  // A session that ends closes the account's store and takes kiosk mode along, and the form stays open.
  const [isKiosk] = useState(useKioskMode().isKiosk)
  const [storage] = useState(useSecureStorage().storage)
  const isDiscarded = useRef(false)
  // As it opened: a save that locks the entry is still to end with nothing kept.
  const isReadOnly = useMemo(() => ready?.viewModel.isReadOnly, [ready])
  const isKept = ready !== null && !isReadOnly && storage !== null && !isKiosk

  // Whoever opens a form that they had begun before chooses between the two.
  const askForEarlier = useEffectEvent(() => {
    if (!ready || request.unfinishedKey) return
    unfinished.ask({
      isMeant: ({ params }) => isSameEntry(params, describeScreen(ready, request), queue),
      goOn(form, earlierKey) {
        // Only the form that it was opened from can link it.
        if (!form.linkedBy || isSameLink(form.linkedBy, request.linkedBy, queue)) return openForm.takeUp(earlierKey)
        navigation.goBack()
        return navigationRef.dispatch(unfinished.openingOf(form, earlierKey, ready.viewModel.params.enteredById))
      },
    })
  })
  useEffect(() => {
    if (isKept) askForEarlier()
  }, [isKept])

  // A record whose linking form is gone goes on by itself.
  const { navigateToField }: Partial<FormViewParams> = useRoute().params ?? {}
  const record = isTakenAway(openForm.failure) ? navigateToField?.record : undefined
  useEffect(() => {
    if (record) navigation.dispatch(StackActions.replace('FormView', record))
  }, [navigation, record])

  useEffect(() => {
    if (!isKept) return undefined
    const letGo = unfinished.hold(key)
    const end = keepUnfinished(ready, request, storage, key)
    return () => {
      end(isDiscarded.current)
      letGo()
    }
  }, [isKept, key, ready, request, storage, unfinished])

  // What can't be saved any more can still be read, and discarded.
  const tellLocked = useEffectEvent(() =>
    dialogs.alert(t('screens.form.entry-is-locked'), t('screens.form.locked-meanwhile')),
  )
  useEffect(() => {
    if (isKiosk || !isReadOnly || !ready || !storage || !showUnfinished(ready, storage, key)) return undefined
    if (ready.viewModel.isLocked) tellLocked()
    return () => {
      if (isDiscarded.current) storage.remove(key)
    }
  }, [isKiosk, isReadOnly, key, ready, storage])

  return () => {
    isDiscarded.current = true
  }
}
