import type { BleDevice } from './BleDevice'
import { Connection } from './Connection'
import { log } from './log'

/** Milliseconds between two looks at who is still there. */
const WATCH = 14_000

/** The connections to all devices. */
export class Connections {
  private readonly newest = new Map<BleDevice, Connection>()
  private watch: ReturnType<typeof setTimeout> | undefined

  /** Whoever asks while an attempt runs gets its result. */
  async connect(device: BleDevice) {
    const connection = this.of(device) ?? new Connection(device)
    this.newest.set(device, connection)
    const isReached = await connection.isReached
    if (isReached) this.watchSoon()
    return isReached
  }

  of(device: BleDevice) {
    const connection = this.newest.get(device)
    return connection?.isOver ? undefined : connection
  }

  closeAll() {
    clearTimeout(this.watch)
    for (const device of this.newest.keys()) this.of(device)?.close('disconnected')
    this.newest.clear()
  }

  private watchSoon() {
    clearTimeout(this.watch)
    this.watch = setTimeout(() => void this.look(), WATCH)
  }

  /** Devices can leave without a word. */
  private async look() {
    const connected = [...this.newest.keys()].filter((device) => device.connected)
    if (connected.length === 0) {
      log('No Connected Devices Found, Terminating Pinger...')
      return
    }
    for (const device of connected) if (device.state !== 'receiving-data') await this.of(device)?.probe()
    this.watchSoon()
  }
}
