export { ALL_INTEGRATION_FORM_NAMES, INTEGRATIONS } from './apps'
export {
  BleDevice,
  BleManagerState,
  BleProvider,
  ConnectionErrorDialog,
  getDeviceName,
  getSupportedDevices,
  useBleManager,
} from './bluetooth'
export { HEALTHKIT_FORMS, HealthKitProvider, useHealthKit } from './health'
