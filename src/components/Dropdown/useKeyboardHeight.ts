import { useEffect, useState } from 'react'
import { KeyboardEvents } from 'react-native-keyboard-controller'

/**
 * The height of the keyboard on the screen, 0 while it's hidden. React Native's own events leave out Android's navigation
 * bar and hear nothing of a modal's window.
 */
export const useKeyboardHeight = (isWatched = true) => {
  const [keyboardHeight, setKeyboardHeight] = useState(0)
  useEffect(() => {
    if (!isWatched) return undefined
    const subscriptions = [
      KeyboardEvents.addListener('keyboardDidShow', ({ height }) => setKeyboardHeight(height)),
      KeyboardEvents.addListener('keyboardDidHide', () => setKeyboardHeight(0)),
    ]
    return () => {
      for (const subscription of subscriptions) subscription.remove()
      setKeyboardHeight(0)
    }
  }, [isWatched])
  return { keyboardHeight }
}
