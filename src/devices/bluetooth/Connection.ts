import { inTime, logFailure, PATIENCE } from '@/api'
import { bluetooth } from '@/platform/bluetooth'

import type { BleDevice } from './BleDevice'
import { getSupportedDevices } from './supportedDevices'

/** Milliseconds. Devices are deaf for a while after each step. */
const AFTER_CONNECTING = 900
const AFTER_SERVICES = 200
const BEFORE_COMMANDS = 500
/** Who has been silent for so long has finished, or is gone. */
const SILENCE = 1000

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** One connection to a device, from the attempt until it ends. */
export class Connection {
  /** Whether the device could be reached. */
  readonly isReached: Promise<boolean>
  /** What the phone answers from then on is no longer wanted. */
  isOver = false
  private readonly device: BleDevice
  private silence: ReturnType<typeof setTimeout> | undefined

  constructor(device: BleDevice) {
    this.device = device
    this.isReached = this.reach()
  }

  /** The device has sent something. */
  notePacket() {
    this.device.setState('receiving-data')
    clearTimeout(this.silence)
    this.silence = setTimeout(() => void this.probe(), SILENCE)
  }

  /** Asks whether the device is still there. */
  async probe() {
    const rssi = await bluetooth.readRSSI(this.device.id).catch(() => null)
    if (this.isOver) return
    if (rssi === null) {
      this.close('disconnected')
      return
    }
    this.device.setRssi(rssi)
    this.device.setState('connected')
  }

  /** The phone has no such connection any more. */
  end(state: 'disconnected' | 'couldnt-connect') {
    this.isOver = true
    clearTimeout(this.silence)
    this.device.setState(state)
  }

  /** Else an attempt could go on for ever, and one day there is a connection that nobody expects. */
  close(state: 'disconnected' | 'couldnt-connect') {
    this.end(state)
    bluetooth.disconnect(this.device.id).catch(() => {})
  }

  private async reach() {
    const { device } = this
    device.setState('connecting')
    try {
      await inTime(bluetooth.connect(device.id), PATIENCE, device.name)
    } catch (failure) {
      if (this.isOver) return false
      logFailure('[Bluetooth]: Connection error', failure)
      this.close('couldnt-connect')
      return false
    }
    if (this.isOver) return false
    device.setState('connected')
    void this.askForReadings()
    return true
  }

  private async askForReadings() {
    const { id, name } = this.device
    const supported = getSupportedDevices(name)
    if (!supported) return
    const { characteristic, service, startCommands = [], txCharacteristic } = supported
    try {
      await wait(AFTER_CONNECTING)
      await bluetooth.retrieveServices(id)
      await wait(AFTER_SERVICES)
      await bluetooth.startNotification(id, service, characteristic)
      if (!txCharacteristic) return
      await wait(BEFORE_COMMANDS)
      for (const command of startCommands) {
        await bluetooth.writeWithoutResponse(id, service, txCharacteristic, command)
      }
    } catch (failure) {
      logFailure('[Bluetooth]: Notification error', failure)
    }
  }
}
