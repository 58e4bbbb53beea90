import { createElement } from 'react'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import { SafeAreaProvider } from 'react-native-safe-area-context'

import { BottomSheetModalProvider } from '@/components'
import { installLocaleSupport } from '@/i18n'
import { ThemeProvider } from '@/theme'

import { getGalleryRoot } from './GalleryRoot'

/** The gallery in place of the app: themes and sheets work, and nothing else of the app runs. */
export const ThemedGalleryRoot = () => {
  installLocaleSupport()
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <ThemeProvider>
        <SafeAreaProvider>
          <BottomSheetModalProvider>{createElement(getGalleryRoot())}</BottomSheetModalProvider>
        </SafeAreaProvider>
      </ThemeProvider>
    </GestureHandlerRootView>
  )
}
