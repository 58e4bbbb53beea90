import { makeAutoObservable } from 'mobx'

import { i18n } from '@/i18n'
import type { KnownBleDevice } from '@/storage'

import { getSupportedDevices } from './supportedDevices'

/** Also the endings of the texts that name them. */
export type DeviceState = 'connecting' | 'connected' | 'receiving-data' | 'disconnected' | 'couldnt-connect'

export type ListedDevice = Pick<KnownBleDevice, 'id' | 'name'> & Partial<KnownBleDevice>

/** A measuring device. Whoever holds it sees what becomes of it. */
export class BleDevice implements KnownBleDevice {
  readonly id: string
  /** As it announces itself. */
  readonly name: string
  /** It is connected as soon as a search finds it. */
  known: boolean
  /** The strength of its signal in dBm; 0 while the newest search hasn't found it. */
  rssi: number
  /** Nothing before the first connection. */
  state: DeviceState | null

  constructor({ id, name, connected = false, known = false, rssi = 0 }: ListedDevice) {
    this.id = id
    this.name = name
    this.known = known
    this.rssi = rssi
    this.state = connected ? 'connected' : null
    makeAutoObservable(this, { id: false, name: false })
  }

  get connected() {
    return this.state === 'connected' || this.state === 'receiving-data'
  }

  /** In the user's language. */
  get status() {
    return this.state && i18n.t(`screens.bluetooth.${this.state}`)
  }

  get isScale() {
    return getSupportedDevices(this.name)?.deviceType === 'Scale'
  }

  setState(state: DeviceState) {
    this.state = state
  }

  setRssi(rssi: number) {
    this.rssi = rssi
  }

  setKnown(known: boolean) {
    this.known = known
  }
}
