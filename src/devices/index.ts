export { ALL_INTEGRATION_FORM_NAMES } from './apps'
export {
  BleDevice,
  BleManagerState,
  BleProvider,
  ConnectionErrorDialog,
  getDeviceName,
  getSupportedDevices,
  useBleManager,
} from './bluetooth'
export { HealthKitProvider } from './health'
