/*
 * Plays a Bluetooth radio in memory. The app calls the contract's methods, while the radio's owner
 * calls `turn`, `send`, `bringNear` and `loseDevice`; both sides meet in the same collections of
 * devices in reach, devices connected and attempts still waiting. What happens reaches listeners
 * through events. A device has to be connected before its services, notifications, writes or
 * signal strength can be asked for.
 */
import { createEvent } from '../event'

import { type Bluetooth, type Disconnection, type Peripheral, TIMED_OUT } from './contract'

/** A radio without a phone. Who owns it says what happens around it. */
export class ScriptedRadio implements Bluetooth {
  state = 'on'
  /** Whether the user switches it on when asked. */
  isEnabledWhenAsked = true
  /** What the next call of an operation fails with, by the operation's name. */
  readonly failures: Partial<Record<keyof Bluetooth, Error>> = {}
  readonly connected = new Set<string>()
  /** What the app has sent to devices. */
  readonly written: number[][] = []

  private readonly inReach = new Map<string, Peripheral>()
  private readonly attempts = new Map<string, { resolve: () => void; reject: (failure: Error) => void }>()
  private scanTimer: ReturnType<typeof setTimeout> | undefined
  private readonly stateChange = createEvent<string>()
  private readonly discovery = createEvent<Peripheral>()
  private readonly scanEnd = createEvent()
  private readonly value = createEvent<{ id: string; bytes: readonly number[] }>()
  private readonly disconnection = createEvent<Disconnection>()

  readonly onStateChange = this.stateChange.subscribe
  readonly onDiscovery = this.discovery.subscribe
  readonly onScanEnd = this.scanEnd.subscribe
  readonly onValue = this.value.subscribe
  readonly onDisconnection = this.disconnection.subscribe

  start = async () => this.failAsAsked('start')
  /**
   * Fires in a later microtask, so a listener added right after this call still hears the state.
   */
  checkState = () => void Promise.resolve().then(() => this.stateChange.fire(this.state))

  async enable() {
    if (!this.isEnabledWhenAsked) throw new Error('The user refused')
    this.turn('on')
  }

  async scan(seconds: number) {
    this.failAsAsked('scan')
    this.scanTimer = setTimeout(() => this.endScan(), seconds * 1000)
    // Tells of the devices in reach before `scan` resolves, so listeners have to be there before
    // the call.
    for (const peripheral of this.inReach.values()) this.discovery.fire(peripheral)
  }

  async stopScan() {
    this.failAsAsked('stopScan')
    this.endScan()
  }

  /** An attempt lasts until the device comes into reach or the app gives up, as on an iPhone. */
  async connect(id: string) {
    this.failAsAsked('connect')
    if (!this.inReach.has(id)) {
      await new Promise<void>((resolve, reject) => this.attempts.set(id, { reject, resolve }))
    }
    // Reached at once for a device in reach, otherwise after `bringNear` has resolved the attempt.
    // When `disconnect` rejects the attempt, this line is skipped and the device never counts as
    // connected.
    this.connected.add(id)
  }

  async disconnect(id: string) {
    this.failAsAsked('disconnect')
    this.attempts.get(id)?.reject(new Error('The attempt was cancelled'))
    this.attempts.delete(id)
    // `delete` tells whether there was a connection, so ending a mere attempt fires no event.
    // Without a description, listeners can tell this from a lost device.
    if (this.connected.delete(id)) this.disconnection.fire({ id })
  }

  retrieveServices = async (id: string) => this.mustBeConnected(id)
  startNotification = async (id: string, _service: string, _characteristic: string) => {
    this.failAsAsked('startNotification')
    this.mustBeConnected(id)
  }

  async writeWithoutResponse(id: string, _service: string, _characteristic: string, bytes: number[]) {
    this.mustBeConnected(id)
    this.written.push(bytes)
  }

  async readRSSI(id: string) {
    this.mustBeConnected(id)
    return this.inReach.get(id)?.rssi ?? 0
  }

  turn(state: string) {
    this.state = state
    this.stateChange.fire(state)
  }

  send(id: string, bytes: readonly number[]) {
    // Readings of a device that isn't connected are dropped.
    if (this.connected.has(id)) this.value.fire({ bytes, id })
  }

  bringNear(...peripherals: readonly Peripheral[]) {
    for (const peripheral of peripherals) {
      this.inReach.set(peripheral.id, peripheral)
      this.attempts.get(peripheral.id)?.resolve()
      this.attempts.delete(peripheral.id)
    }
  }

  /** The device is out of reach, or has gone to sleep. */
  loseDevice(id: string) {
    this.inReach.delete(id)
    if (this.connected.delete(id)) this.disconnection.fire({ description: TIMED_OUT, id })
  }

  private endScan() {
    // Otherwise a search stopped early would end a second time when its seconds are up.
    clearTimeout(this.scanTimer)
    this.scanEnd.fire()
  }

  private failAsAsked(operation: keyof Bluetooth) {
    const failure = this.failures[operation]
    // Removed before it is thrown, so a failure hits one call and the next one goes through.
    delete this.failures[operation]
    if (failure) throw failure
  }

  private mustBeConnected(id: string) {
    if (!this.connected.has(id)) throw new Error('The device is not connected')
  }
}
