/*
 * Hands the contract's calls on to the phone's Bluetooth library and turns the library's events
 * into the contract's own shapes. Callers share one start, and a disconnection is described only
 * when its codes mean a timeout.
 */
import { Platform } from 'react-native'
import BleManager, { type BleDisconnectPeripheralEvent } from 'react-native-ble-manager'

import { type Bluetooth, TIMED_OUT } from './contract'

export * from './contract'

/**
 * Calls `remove` on its subscription, as a bare reference to the method would lose its `this`.
 */
const unsubscribe = (subscription: { remove(): void }) => () => subscription.remove()

/** Each system has a number of its own for it. */
const hasTimedOut = ({ code, domain, status }: BleDisconnectPeripheralEvent) =>
  Platform.OS === 'ios' ? domain === 'CBErrorDomain' && code === 6 : status === 8

/** The package's start must run once only. */
let started: Promise<void> | undefined

export const bluetooth: Bluetooth = {
  start() {
    // Calls during or after a start get the same promise. A failure clears it before being thrown
    // on, so a later call can try again.
    started ??= BleManager.start({ showAlert: false }).catch((failure: unknown) => {
      started = undefined
      throw failure
    })
    return started
  },
  checkState: () => void BleManager.checkState(),
  enable: () => BleManager.enableBluetooth(),

  // The empty list of services sets no filter, so devices are found whatever they offer.
  scan: (seconds) => BleManager.scan({ allowDuplicates: false, seconds, serviceUUIDs: [] }),
  stopScan: () => BleManager.stopScan(),
  connect: (id) => BleManager.connect(id),
  disconnect: (id) => BleManager.disconnect(id),

  async retrieveServices(id) {
    await BleManager.retrieveServices(id)
  },
  startNotification: (...address) => BleManager.startNotification(...address),
  writeWithoutResponse: (...command) => BleManager.writeWithoutResponse(...command),
  readRSSI: (id) => BleManager.readRSSI(id),

  onStateChange: (listener) => unsubscribe(BleManager.onDidUpdateState(({ state }) => listener(state))),
  onDiscovery: (listener) => unsubscribe(BleManager.onDiscoverPeripheral(listener)),
  onScanEnd: (listener) => unsubscribe(BleManager.onStopScan(() => listener())),
  onValue: (listener) =>
    unsubscribe(
      BleManager.onDidUpdateValueForCharacteristic(({ peripheral, value }) =>
        listener({ bytes: value, id: peripheral }),
      ),
    ),
  // Without a timeout the spread adds nothing, which leaves `description` absent rather than
  // undefined.
  onDisconnection: (listener) =>
    unsubscribe(
      BleManager.onDisconnectPeripheral((event) =>
        listener({ id: event.peripheral, ...(hasTimedOut(event) && { description: TIMED_OUT }) }),
      ),
    ),
}
