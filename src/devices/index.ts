import type { PropsWithChildren } from 'react'

export { ALL_INTEGRATION_FORM_NAMES, INTEGRATIONS } from './apps'
export {
  type BleDevice,
  BleManagerState,
  BleProvider,
  ConnectionErrorDialog,
  getDeviceName,
  getSupportedDevices,
  useBleManager,
} from './bluetooth'

/** The sync with Apple Health. Still to be built. */
export const HealthKitProvider = ({ children }: PropsWithChildren) => children
