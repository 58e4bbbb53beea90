import { useNavigation } from '@react-navigation/native'
import type { NativeStackNavigationProp } from '@react-navigation/native-stack'

import type { AppRoutes } from './routes'

export type AppNavigation = NativeStackNavigationProp<AppRoutes>

/** `navigate` goes back to a route that the stack already holds; `push` always adds one. */
export const useAppNavigation = () => useNavigation<AppNavigation>()
