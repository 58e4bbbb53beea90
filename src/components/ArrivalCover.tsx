import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { DOUBLE_PRESS } from './firstPress'
import { keepsFocus } from './keepsFocus'

/** Lies over what has just opened, and takes the second of two quick taps: it was meant for what the first one has pressed. */
export const ArrivalCover = () => {
  const [isArriving, setIsArriving] = useState(true)
  useEffect(() => {
    const timer = setTimeout(() => setIsArriving(false), DOUBLE_PRESS)
    return () => clearTimeout(timer)
  }, [])
  return isArriving && <View {...keepsFocus} style={StyleSheet.absoluteFill} />
}
