import { type PropsWithChildren, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'

import { BottomSheetModalProvider } from '@/components'
import { Window } from '@/platform/window'

const ignoreRequest = () => {}

interface FullScreenModalProps extends PropsWithChildren {
  isOpen: boolean
  /** What screen readers call it. */
  label: string
  /** What lies behind it shows where its content leaves room. */
  isTransparent?: boolean
}

/** Milliseconds that the slowest phone takes to slide a window in. */
const ARRIVAL = 500

/** Takes the second of two quick taps, which was meant for what the first one has pressed. */
const ArrivalCover = () => {
  const [isArriving, setIsArriving] = useState(true)
  useEffect(() => {
    const timer = setTimeout(() => setIsArriving(false), ARRIVAL)
    return () => clearTimeout(timer)
  }, [])
  return isArriving && <View style={StyleSheet.absoluteFill} />
}

/**
 * A table over the whole screen. The system's way back does nothing there, so that nobody leaves it by a slip: it has a
 * back button of its own. Sheets inside it see the contexts around it.
 */
export const FullScreenModal = ({ isOpen, label, isTransparent = false, children }: FullScreenModalProps) => (
  <Window
    aria-label={label}
    transparent={isTransparent}
    animationType="slide"
    visible={isOpen}
    onRequestClose={ignoreRequest}
  >
    <SafeAreaProvider>
      <BottomSheetModalProvider>
        {children}
        <ArrivalCover />
      </BottomSheetModalProvider>
    </SafeAreaProvider>
  </Window>
)
