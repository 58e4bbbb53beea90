import type { PropsWithChildren } from 'react'
import { SafeAreaProvider } from 'react-native-safe-area-context'

import { ArrivalCover, BottomSheetModalProvider } from '@/components'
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
