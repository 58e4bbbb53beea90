import { type PropsWithChildren, useEffect, useState } from 'react'
import { SafeAreaProvider } from 'react-native-safe-area-context'

import { ArrivalCover, BottomSheetModalProvider, useDeparture, useIsCovered } from '@/components'
import { Window } from '@/platform/window'

const ignoreRequest = () => {}

interface FullScreenModalProps extends PropsWithChildren {
  isOpen: boolean
  /** What screen readers call it. */
  label: string
  /** What lies behind it shows where its content leaves room. */
  isTransparent?: boolean
}

/**
 * A table over the whole screen. The system's way back does nothing there, so that nobody leaves it by a slip: it has a
 * back button of its own. Sheets inside it see the contexts around it.
 */
export const FullScreenModal = ({ isOpen, label, isTransparent = false, children }: FullScreenModalProps) => {
  const isAside = useIsAside()
  useDeparture(isOpen)
  return (
    <Window
      aria-label={label}
      transparent={isTransparent}
      animationType="slide"
      visible={isOpen && !isAside}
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
}

/** How long a screen takes to slide in. */
const SLIDING = 500

/** A screen that opens over the table's own slides in beneath the table, so that nobody sees the one below in between. */
function useIsAside() {
  const isCovered = useIsCovered()
  const [isAside, setAside] = useState(false)
  useEffect(() => {
    if (!isCovered) return undefined
    const timer = setTimeout(() => setAside(true), SLIDING)
    return () => {
      clearTimeout(timer)
      setAside(false)
    }
  }, [isCovered])
  return isAside
}
