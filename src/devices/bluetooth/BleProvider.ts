/*
 * Wires BleManager into createHolder: its parts come from the session and settings hooks, and
 * start is called on the finished manager. For use outside there is an idle object with the same
 * members but start, which lists no devices and answers each attempt to connect with false.
 */
import { useAuth } from '@/session'
import { useSettings } from '@/settings'
import { createHolder } from '@/state'

import { BleManager } from './BleManager'

/**
 * A required public member added to BleManager won't compile until NO_DEVICES has it too.
 */
type Devices = Pick<BleManager, Exclude<keyof BleManager, 'start'>>

const nothing = () => {}
const resolved = async () => {}

const NO_DEVICES: Devices = {
  bleManagerIsStarted: false,
  bluetoothEnabled: false,
  bleManagerStatus: null,
  bleDevices: [],
  fieldOutput: {},
  connectionError: null,
  initBleManager: resolved,
  endBleManager: nothing,
  scanForDevices: nothing,
  stopScan: nothing,
  getConnectedDevicesByType: () => [],
  getKnownDevicesByType: () => [],
  isDeviceKnown: () => false,
  addDevice: nothing,
  addKnownDevice: nothing,
  removeKnownDevice: nothing,
  connectToDevice: async () => false,
  disconnectFromDevice: resolved,
  clearFieldOutput: nothing,
  reconnect: resolved,
  closeConnectionError: nothing,
}

/** The measuring devices around the phone. */
export const [BleProvider, useBleManager] = createHolder({
  outside: NO_DEVICES,
  useParts: () => ({ auth: useAuth(), settings: useSettings() }),
  create: (parts) => new BleManager(parts),
  start: (store) => store.start(),
})
