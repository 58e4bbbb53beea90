import { useEffect, useState } from 'react'
import { Keyboard } from 'react-native'

/** The height of the keyboard on the screen, 0 while it's hidden. */
export const useKeyboardHeight = (isWatched = true) => {
  const [keyboardHeight, setKeyboardHeight] = useState(0)
  useEffect(() => {
    if (!isWatched) return undefined
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => setKeyboardHeight(endCoordinates.height)),
      Keyboard.addListener('keyboardDidHide', () => setKeyboardHeight(0)),
    ]
    return () => {
      for (const subscription of subscriptions) subscription.remove()
      setKeyboardHeight(0)
    }
  }, [isWatched])
  return { keyboardHeight }
}
