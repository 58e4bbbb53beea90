import { KEYBOARD_STATUS, useBottomSheetInternal } from '@gorhom/bottom-sheet'
import { createContext } from 'react'
import { type SharedValue, useAnimatedReaction, useSharedValue } from 'react-native-reanimated'

import { useComingKeyboard } from '@/platform/keyboard'

/** Whether somebody types in the sheet around an input, which tells it. Null outside of sheets. */
export const TypingContext = createContext<SharedValue<boolean> | null>(null)

/**
 * Lifts a sheet above the keyboard while somebody types in it. Left to itself, a sheet on Android waits for React Native's
 * events, or for a window that shrinks, which an edge-to-edge one doesn't.
 */
export const useKeyboardRoom = () => {
  const { animatedKeyboardState } = useBottomSheetInternal()
  const isTyping = useSharedValue(false)
  const keyboardHeight = useComingKeyboard()

  // The keyboard can come before its input tells of the focus, and stays while another input takes it.
  useAnimatedReaction(
    () => ({ height: keyboardHeight.get(), isTypedHere: isTyping.get() }),
    ({ height, isTypedHere }) => {
      const isLifted = animatedKeyboardState.get().status === KEYBOARD_STATUS.SHOWN
      if (height > 0 && isTypedHere) {
        animatedKeyboardState.set((state) => ({ ...state, status: KEYBOARD_STATUS.SHOWN, height }))
      } else if (height === 0 && isLifted) {
        animatedKeyboardState.set((state) => ({ ...state, status: KEYBOARD_STATUS.HIDDEN }))
      }
    },
  )
  return isTyping
}
