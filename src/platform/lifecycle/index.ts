import * as SplashScreen from 'expo-splash-screen'
import { AppState as SystemAppState, BackHandler, Platform } from 'react-native'

import type { AppState, Lifecycle } from './contract'
import { restart } from './restart'

export * from './contract'

/** The system also knows "unknown" and "extension", in which the app isn't shown either. */
const stateOf = (state: string | null | undefined): AppState =>
  state === 'active' || state === 'inactive' ? state : 'background'

export const lifecycle: Lifecycle = {
  get state() {
    return stateOf(SystemAppState.currentState)
  },

  onStateChange(listener) {
    const subscription = SystemAppState.addEventListener('change', (state) => listener(stateOf(state)))
    return () => subscription.remove()
  },

  onHardwareBack(handler) {
    if (Platform.OS !== 'android') return () => {}
    const subscription = BackHandler.addEventListener('hardwareBackPress', handler)
    return () => subscription.remove()
  },

  holdSplash() {
    // It rejects when the splash screen has gone already, which is no fault.
    SplashScreen.preventAutoHideAsync().catch(() => {})
  },

  hideSplash() {
    SplashScreen.hide()
  },

  restart,
}
