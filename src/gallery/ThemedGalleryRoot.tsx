import { createElement } from 'react'
import { KeyboardProvider } from 'react-native-keyboard-controller'
import { SafeAreaProvider } from 'react-native-safe-area-context'

import { BottomSheetModalProvider } from '@/components'
import { installLocaleSupport } from '@/i18n'
import { ThemeProvider } from '@/theme'

import { getGalleryRoot } from './GalleryRoot'

/** The gallery in place of the app: themes, sheets and the keyboard work, and nothing else of the app runs. */
export const ThemedGalleryRoot = () => {
  installLocaleSupport()
  return (
    <KeyboardProvider>
      <ThemeProvider>
        <SafeAreaProvider>
          <BottomSheetModalProvider>{createElement(getGalleryRoot())}</BottomSheetModalProvider>
        </SafeAreaProvider>
      </ThemeProvider>
    </KeyboardProvider>
  )
}
