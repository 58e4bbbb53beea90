import { useEffect, useState } from 'react'

import { keyboard } from '@/platform/keyboard'

/** The height of the keyboard on the screen, 0 while it's hidden. */
export const useKeyboardHeight = (isWatched = true) => {
  const [keyboardHeight, setKeyboardHeight] = useState(0)
  useEffect(() => {
    if (!isWatched) return undefined
    const stop = keyboard.onChange(setKeyboardHeight)
    return () => {
      stop()
      setKeyboardHeight(0)
    }
  }, [isWatched])
  return { keyboardHeight }
}
