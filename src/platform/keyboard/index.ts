import { KeyboardController, KeyboardEvents, useGenericKeyboardHandler } from 'react-native-keyboard-controller'
import { useSharedValue } from 'react-native-reanimated'

import type { Keyboard, UseComingKeyboard } from './contract'

export type * from './contract'

/** React Native's own events leave out Android's navigation bar, and never come from the windows of modals there. */
export const keyboard: Keyboard = {
  onChange(listener) {
    const subscriptions = [
      KeyboardEvents.addListener('keyboardDidShow', ({ height }) => listener(height)),
      KeyboardEvents.addListener('keyboardDidHide', () => listener(0)),
    ]
    return () => {
      for (const subscription of subscriptions) subscription.remove()
    }
  },
}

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
