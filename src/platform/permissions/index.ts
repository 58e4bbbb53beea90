/*
 * Checks and requests Android's runtime permissions under the app's own names. `mustAsk` comes
 * first in both methods: what needs no question counts as granted, and only the rest goes to the
 * system.
 */
import { PermissionsAndroid, Platform } from 'react-native'

import type { Permissions, RuntimePermission } from './contract'

export * from './contract'

const { PERMISSIONS, RESULTS } = PermissionsAndroid

const names = {
  notifications: PERMISSIONS.POST_NOTIFICATIONS,
  bluetoothScan: PERMISSIONS.BLUETOOTH_SCAN,
  bluetoothConnect: PERMISSIONS.BLUETOOTH_CONNECT,
  fineLocation: PERMISSIONS.ACCESS_FINE_LOCATION,
} satisfies Record<RuntimePermission, unknown>

/** Notifications need none before Android 13, and the system would answer that it is refused. */
const mustAsk = (permission: RuntimePermission) =>
  Platform.OS === 'android' && !(permission === 'notifications' && Platform.Version < 33)

export const permissions: Permissions = {
  isGranted: async (permission) => !mustAsk(permission) || PermissionsAndroid.check(names[permission]),
  async request(...wanted) {
    // On Android 12, a request for `notifications` and `fineLocation` asks for the location alone.
    const asked = wanted.filter(mustAsk).map((permission) => names[permission])
    // Nothing is left to ask, as is the case everywhere but on Android.
    if (!asked.length) return true
    const answers = await PermissionsAndroid.requestMultiple(asked)
    // A permission that the user has blocked for good counts as refused, too.
    return asked.every((name) => answers[name] === RESULTS.GRANTED)
  },
}
