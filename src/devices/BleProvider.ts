import { createHolder } from '@/state'

/** Bluetooth measuring devices. Still to be built: none is found. */
interface BleManager {
  readonly bleManagerIsStarted: boolean
  readonly bleManagerStatus: BleManagerState | null
  /** The latest reading of each kind, by the name that a form gives it. */
  readonly fieldOutput: Readonly<Record<string, string>>
  clearFieldOutput(): void
  scanForDevices(): Promise<void>
  stopScan(): Promise<void>
  getConnectedDevicesByType(names: readonly string[]): readonly BleDevice[]
  getKnownDevicesByType(names: readonly string[]): readonly BleDevice[]
  /** The names under which the devices announce themselves that give such a reading. */
  getDeviceName(reading: string): { deviceName: readonly string[] | null }
}

interface BleDevice {
  id: string
  name: string
}

export const BleManagerState = { IDLE: 0, SCANNING: 1, PERMISSION_DENIED: 2, OFF: 3, STOPPED: 4 } as const
export type BleManagerState = (typeof BleManagerState)[keyof typeof BleManagerState]

const NO_DEVICES: BleManager = {
  bleManagerIsStarted: false,
  bleManagerStatus: null,
  fieldOutput: {},
  clearFieldOutput: () => {},
  scanForDevices: () => Promise.resolve(),
  stopScan: () => Promise.resolve(),
  getConnectedDevicesByType: () => [],
  getKnownDevicesByType: () => [],
  getDeviceName: () => ({ deviceName: null }),
}

export const [BleProvider, useBleManager] = createHolder({ outside: NO_DEVICES, create: () => NO_DEVICES })
