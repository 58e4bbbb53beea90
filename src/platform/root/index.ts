/*
 * Registers the root component with React Native and leaves starting it to the native side.
 */
import { AppRegistry } from 'react-native'

import type { RegisterRoot } from './contract'

export const registerRoot: RegisterRoot = (name, root) => AppRegistry.registerComponent(name, () => root)
