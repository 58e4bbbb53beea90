import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import type { HostInstance } from 'react-native'

import { useBackButton } from '@/platform/window'

import { giveFocus } from '../focus'

export interface DialogOptions {
  view: RefObject<HostInstance | null>
  isClosable: boolean
  close: () => void
}

/** A screen reader doesn't go to what is still outside the window. */
const SLIDE = 400

/**
 * Leads the screen reader to the name of a sheet that opens. The system's own ways back close the sheet: Android's back
 * button, and the gesture for it on iPhones.
 */
export function useDialog({ isClosable, close }: DialogOptions) {
  const name = useRef<HostInstance>(null)
  const backButton = useBackButton()
  const goBack = useEffectEvent(close)

  useEffect(() => {
    const timer = setTimeout(() => giveFocus(name.current), SLIDE)
    return () => clearTimeout(timer)
  }, [])

  useEffect(() => {
    if (!isClosable) return undefined
    return backButton.onHardwareBack(() => {
      goBack()
      return true
    })
  }, [isClosable, backButton])

  return { name, dialog: isClosable ? { onAccessibilityEscape: close } : {} }
}
