import { KeyboardController, useGenericKeyboardHandler } from 'react-native-keyboard-controller'
import { useSharedValue } from 'react-native-reanimated'

import type { UseComingKeyboard } from './contract'

export type * from './contract'

/** React Native's own events never come from the windows of Android's modals. */
export const useComingKeyboard: UseComingKeyboard = () => {
  const keyboardHeight = useSharedValue(KeyboardController.state().height)
  useGenericKeyboardHandler(
    {
      onStart: ({ height }) => {
        'worklet'
        keyboardHeight.set(height)
      },
    },
    [],
  )
  return keyboardHeight
}
