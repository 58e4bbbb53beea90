/*
 * Puts test doubles in place of native modules before a test imports them, installs the locale
 * support and lengthens the testing library's patience.
 */
import '@shopify/flash-list/jestSetup'
import type * as TestingLibrary from '@testing-library/react-native'
import 'react-native-gesture-handler/jestSetup'

import { installLocaleSupport } from '@/i18n/localeSupport'

installLocaleSupport()

jest.mock('react-native-keyboard-controller', () => require('react-native-keyboard-controller/jest'))
jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default)
jest.mock('react-native-nitro-modules', () => ({ NitroModules: { createHybridObject: () => ({}) } }))
jest.mock('@gorhom/bottom-sheet', () => require('./bottomSheet'))

jest.mock('@testing-library/react-native', () => {
  // A plain require would ask for the very mock that this factory is still making, so the real
  // library is loaded explicitly.
  const library = jest.requireActual<typeof TestingLibrary>('@testing-library/react-native')
  // On a busy machine, what a test waits for takes longer than the library's one second.
  library.configure({ asyncUtilTimeout: 20_000 })
  return library
})
