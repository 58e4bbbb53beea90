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
