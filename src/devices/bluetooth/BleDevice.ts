import { i18n } from '@/i18n'
import { observeFields } from '@/state'
import type { KnownBleDevice } from '@/storage'

import { getSupportedDevices } from './supportedDevices'

/** Also the endings of the texts that name them. */
export type DeviceState = 'connecting' | 'connected' | 'receiving-data' | 'disconnected' | 'couldnt-connect'

/** By the strongest signal that still counts as such, in dBm. */
const SIGNALS = [
  { upTo: -100, name: 'poor' },
  { upTo: -86, name: 'fair' },
  { upTo: -71, name: 'good' },
] as const

/** Milliseconds. Devices pause for less while they measure one person. */
const PAUSE = 3000

export type ListedDevice = Pick<KnownBleDevice, 'id' | 'name'> & Partial<KnownBleDevice>

/** A measuring device. Whoever holds it sees what becomes of it. */
export class BleDevice implements KnownBleDevice {
  readonly id: string
  /** As it announces itself. A former kiosk may have called it something else, until a search finds it. */
  name: string
  /** It is connected as soon as a search finds it. */
  known: boolean
  /** The strength of its signal in dBm; 0 while the newest search hasn't found it. */
  rssi: number
  /** Nothing before the first connection. */
  state: DeviceState | null
  /** Whose entry takes what it measures. Others have to wait until it has been silent for a while. */
  athlete: number | null = null
  private pause: ReturnType<typeof setTimeout> | undefined

  constructor({ id, name, connected = false, known = false, rssi = 0 }: ListedDevice) {
    this.id = id
    this.name = name
    this.known = known
    this.rssi = rssi
    this.state = connected ? 'connected' : null
    observeFields(this, { except: ['id', 'pause'] })
  }

  get connected() {
    return this.state === 'connected' || this.state === 'receiving-data'
  }

  /** In the user's language. */
  get status() {
    return this.state && i18n.t(`screens.bluetooth.${this.state}`)
  }

  /** Its maker and model. */
  get title() {
    const supported = getSupportedDevices(this.name)
    return supported ? `${supported.deviceManufacturer} ${supported.modelName}` : this.name
  }

  get isScale() {
    return getSupportedDevices(this.name)?.deviceType === 'Scale'
  }

  /** Also the ending of the text that names it. */
  get signal() {
    if (this.rssi === 0) return 'no-signal'
    return SIGNALS.find(({ upTo }) => this.rssi <= upTo)?.name ?? 'excellent'
  }

  setState(state: DeviceState) {
    this.state = state
  }

  setRssi(rssi: number) {
    this.rssi = rssi
  }

  /** For the same athlete unless told otherwise. */
  noteReading(athlete = this.athlete) {
    this.athlete = athlete
    clearTimeout(this.pause)
    this.pause = setTimeout(() => this.release(), PAUSE)
  }

  /** Whoever is next may be somebody else. */
  release() {
    clearTimeout(this.pause)
    this.athlete = null
  }
}
