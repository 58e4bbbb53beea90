import '@shopify/flash-list/jestSetup'
import 'react-native-gesture-handler/jestSetup'

jest.mock('react-native-keyboard-controller', () => require('react-native-keyboard-controller/jest'))
jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default)
jest.mock('react-native-nitro-modules', () => ({ NitroModules: { createHybridObject: () => ({}) } }))
jest.mock('@gorhom/bottom-sheet', () => require('./bottomSheet'))

// A list's animation and MobX's search for lost components outlast a test. They must not keep its worker from ending.
const startTimer = globalThis.setTimeout
globalThis.setTimeout = Object.assign(
  (...args: Parameters<typeof startTimer>) => startTimer(...args).unref(),
  startTimer,
)
