type Unsubscribe = () => void

/** A device in reach. */
export interface Peripheral {
  id: string
  /** As it announces itself. */
  name?: string
  /** The strength of its signal in dBm: the nearer to 0, the stronger. */
  rssi: number
}

export interface Disconnection {
  id: string
  /** `TIMED_OUT` when the device is out of reach or has gone to sleep, absent when somebody ended the connection. */
  description?: string
}

export const TIMED_OUT = 'The connection has timed out unexpectedly.'

/** The phone's radio for small devices that send readings (Bluetooth LE). */
export interface Bluetooth {
  start(): Promise<void>
  /** Has the state told to those who listen, whether it has changed or not. */
  checkState(): void
  /** Asks the user to switch the radio on; rejects when they refuse, or when the system can't ask. */
  enable(): Promise<void>
  /** Resolves once the search runs. Its end is told to those who listen. */
  scan(seconds: number): Promise<void>
  stopScan(): Promise<void>
  /** Can take for ever: `disconnect` ends an attempt, too. */
  connect(id: string): Promise<void>
  disconnect(id: string): Promise<void>
  /** Has to come before notifications and writing. */
  retrieveServices(id: string): Promise<void>
  startNotification(id: string, service: string, characteristic: string): Promise<void>
  writeWithoutResponse(id: string, service: string, characteristic: string, bytes: number[]): Promise<void>
  /** Rejects when the device isn't connected. */
  readRSSI(id: string): Promise<number>

  /** "on", "off", or "unauthorized" when the user of an iPhone has refused the app; others pass. */
  onStateChange(listener: (state: string) => void): Unsubscribe
  onDiscovery(listener: (peripheral: Peripheral) => void): Unsubscribe
  onScanEnd(listener: () => void): Unsubscribe
  onValue(listener: (value: { id: string; bytes: readonly number[] }) => void): Unsubscribe
  onDisconnection(listener: (disconnection: Disconnection) => void): Unsubscribe
}
