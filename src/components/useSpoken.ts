import { useEffect } from 'react'
import { AccessibilityInfo } from 'react-native'

/** Has phones speak a text once it shows. Browsers do that by themselves for whatever has the role "alert". */
export const useSpoken = (text: string | undefined) => {
  useEffect(() => {
    if (text) AccessibilityInfo.announceForAccessibility(text)
  }, [text])
}
