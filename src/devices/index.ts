import type { PropsWithChildren } from 'react'

export {
  type BleDevice,
  BleManagerState,
  BleProvider,
  ConnectionErrorDialog,
  getDeviceName,
  getSupportedDevices,
  useBleManager,
} from './bluetooth'
export { ALL_INTEGRATION_FORM_NAMES, INTEGRATIONS } from './integrations'

/** The sync with Apple Health. Still to be built. */
export const HealthKitProvider = ({ children }: PropsWithChildren) => children
