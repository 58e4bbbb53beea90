import { BottomSheetModalProvider as SheetHost } from '@gorhom/bottom-sheet'
import type { PropsWithChildren } from 'react'
import { GestureHandlerRootView } from 'react-native-gesture-handler'

/** Where sheets show. A full-screen modal needs one of its own: Android gives it a window that knows nothing of the app's. */
export const BottomSheetModalProvider = ({ children }: PropsWithChildren) => (
  <GestureHandlerRootView style={{ flex: 1 }}>
    <SheetHost>{children}</SheetHost>
  </GestureHandlerRootView>
)
