import '@shopify/flash-list/jestSetup'
import 'react-native-gesture-handler/jestSetup'

import { installLocaleSupport } from '@/i18n/localeSupport'

installLocaleSupport()

jest.mock('react-native-keyboard-controller', () => require('react-native-keyboard-controller/jest'))
jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default)
jest.mock('react-native-nitro-modules', () => ({ NitroModules: { createHybridObject: () => ({}) } }))
jest.mock('@gorhom/bottom-sheet', () => require('./bottomSheet'))
