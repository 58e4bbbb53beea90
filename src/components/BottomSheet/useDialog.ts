import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import type { HostInstance } from 'react-native'

import { useBackButton } from '@/platform/window'

import { giveFocus } from '../focus'

export interface DialogOptions {
  view: RefObject<HostInstance | null>
  /** What the sheet is called at the moment, if there is something in it to go to. */
  label: string | undefined
  /** What lies behind it can't be used. */
  takesOver: boolean
  isClosable: boolean
  close: () => void
}

/** A screen reader doesn't go to what is still outside the window. */
const SLIDE = 400

/**
 * Leads the screen reader to the name of a sheet that opens, and of one that has turned to something else. The system's own ways back close the sheet: Android's back
 * button, and the gesture for it on iPhones.
 */
export function useDialog({ label, isClosable, close }: DialogOptions) {
  const name = useRef<HostInstance>(null)
  const backButton = useBackButton()
  const goBack = useEffectEvent(close)

  useEffect(() => {
    if (!label) return undefined
    const timer = setTimeout(() => giveFocus(name.current), SLIDE)
    return () => clearTimeout(timer)
  }, [label])

  useEffect(() => {
    if (!isClosable) return undefined
    return backButton.onHardwareBack(() => {
      goBack()
      return true
    })
  }, [isClosable, backButton])

  return { name, dialog: isClosable ? { onAccessibilityEscape: close } : {} }
}
