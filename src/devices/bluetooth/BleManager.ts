import { reaction } from 'mobx'

import { logFailure, numbered } from '@/api'
import type { TranslationKey } from '@/i18n'
import { bluetooth, type Disconnection, type Peripheral, TIMED_OUT } from '@/platform/bluetooth'
import type { useAuth } from '@/session'
import type { useSettings } from '@/settings'
import { observeFields } from '@/state'

import type { BleDevice, ListedDevice } from './BleDevice'
import { Connections } from './Connections'
import { DeviceList } from './DeviceList'
import { DeviceScan } from './DeviceScan'
import { log } from './log'
import type { FieldOutput } from './packets'
import { Radio } from './Radio'
import { deviceTypesRequired, getDeviceValue } from './supportedDevices'

interface BleParts {
  readonly auth: Pick<ReturnType<typeof useAuth>, 'isSignedIn'>
  readonly settings: Pick<ReturnType<typeof useSettings>, 'setSetting' | 'settings'>
}

interface ConnectionError {
  device: BleDevice
  title: TranslationKey
}

export const BleManagerState = numbered('IDLE', 'SCANNING', 'PERMISSION_DENIED', 'OFF', 'STOPPED')

/** The measuring devices around the phone, and what they measure. */
export class BleManager {
  /** The latest reading of each kind. */
  fieldOutput: FieldOutput = {}
  /** What the user is to be told of a device. */
  connectionError: ConnectionError | null = null
  private readonly parts: BleParts
  private readonly radio = new Radio()
  private readonly list = new DeviceList()
  private readonly scan = new DeviceScan(() => this.list.forgetFound())
  private readonly connections = new Connections()
  private stopListening = () => {}

  constructor(parts: BleParts) {
    this.parts = parts
    observeFields(this, { except: ['parts', 'radio', 'list', 'scan', 'connections', 'stopListening'] })
  }

  get bleManagerIsStarted() {
    return this.radio.isStarted
  }

  /** Whether the phone's radio is on. The setting of the same name says whether the app is to use it. */
  get bluetoothEnabled() {
    return this.radio.isOn
  }

  get bleManagerStatus() {
    const { phase, position } = this.radio
    if (phase === 'refused') return BleManagerState.PERMISSION_DENIED
    if (phase === 'stopped') return BleManagerState.STOPPED
    if (phase === 'failed' || (phase === 'started' && position === 'off')) return BleManagerState.OFF
    if (phase !== 'started' || !position) return null
    return this.scan.isRunning ? BleManagerState.SCANNING : BleManagerState.IDLE
  }

  get bleDevices() {
    return this.list.devices
  }

  /** What goes on for as long as the app runs, until the returned function is called. */
  start() {
    const { auth, settings } = this.parts
    const stops = [
      reaction(
        () => auth.isSignedIn,
        (isSignedIn) => {
          if (!isSignedIn) this.endBleManager()
          else if (settings.settings.app.bluetoothEnabled) void this.initBleManager()
        },
        { fireImmediately: true },
      ),
      reaction(
        () => this.bleManagerIsStarted && this.bluetoothEnabled,
        (isInUse) => isInUse && settings.setSetting('bluetoothEnabled', true),
      ),
      () => this.endBleManager(),
    ]
    return () => stops.forEach((stop) => stop())
  }

  /** Never rejects: the status says what is missing. */
  async initBleManager() {
    if (this.radio.phase === 'starting') return
    if (!this.radio.isStarted) {
      log('1/6 Initialising BLE Manager...')
      log("2/6 Fetching Saved Device ID's from Storage...")
      this.list.load()
      if (!(await this.radio.start())) return
      this.listen()
      log('6/6 BLE Manager listeners added.')
    }
    bluetooth.checkState()
  }

  endBleManager() {
    if (!this.radio.isStarted && this.radio.phase !== 'starting') return
    log('Stopping BLE Manager...')
    this.radio.setPhase('stopped')
    this.stopListening()
    void this.scan.stop()
    log('Disconnecting devices...')
    this.connections.closeAll()
    this.list.clear()
    this.connectionError = null
  }

  scanForDevices() {
    if (!this.radio.isStarted) log('BLE Manager is not started.')
    else if (this.radio.isOn) void this.scan.start()
    // Android never answers a search while the radio is off. Once it's on, one begins by itself.
    else bluetooth.checkState()
  }

  stopScan() {
    void this.scan.stop()
  }

  getConnectedDevicesByType(names: readonly string[] | null) {
    return this.bleDevices.filter(({ connected, name }) => connected && names?.includes(name))
  }

  getKnownDevicesByType(names: readonly string[] | null) {
    return this.bleDevices.filter(({ known, name }) => known && names?.includes(name))
  }

  isDeviceKnown(id: string) {
    return this.list.find(id)?.known ?? false
  }

  addDevice(device: ListedDevice) {
    this.list.add(device)
  }

  /** A tracked one was added by somebody at this device. */
  addKnownDevice(device: ListedDevice, isTracked = false) {
    this.list.addKnown(device, isTracked)
  }

  removeKnownDevice(device: BleDevice) {
    this.connections.of(device)?.close('disconnected')
    this.list.removeKnown(device)
  }

  /** Gives whether it is connected now. Unless silent, a failure is told to the user. */
  async connectToDevice(wanted: ListedDevice, silent = false) {
    const device = this.list.find(wanted.id) ?? this.list.add(wanted)
    const isReached = await this.connections.connect(device)
    if (isReached) {
      this.addKnownDevice(device, !device.known)
      if (this.connectionError?.device === device) this.closeConnectionError()
    } else if (!silent) {
      this.tellFailure(device, 'screens.bluetooth.device-connection-error-title')
    }
    return isReached
  }

  async disconnectFromDevice(device: BleDevice) {
    log(`Disconnecting from ${device.name}...`)
    try {
      await bluetooth.disconnect(device.id)
      this.removeKnownDevice(device)
    } catch (failure) {
      logFailure('[Bluetooth]: Error Disconnecting from device...', failure)
    }
  }

  clearFieldOutput() {
    this.fieldOutput = {}
  }

  async reconnect() {
    const error = this.connectionError
    if (!error) return
    await this.connectToDevice(error.device, true)
    if (this.connectionError === error) this.closeConnectionError()
  }

  closeConnectionError() {
    this.connectionError = null
  }

  private listen() {
    const stops = [
      bluetooth.onStateChange((state) => this.followRadio(state)),
      bluetooth.onDiscovery((peripheral) => this.takeDiscovered(peripheral)),
      bluetooth.onScanEnd(() => this.scan.end()),
      bluetooth.onValue((value) => this.takeReading(value)),
      bluetooth.onDisconnection((disconnection) => void this.followDisconnection(disconnection)),
    ]
    this.stopListening = () => stops.forEach((stop) => stop())
  }

  private followRadio(state: string) {
    log(`Bluetooth manager state updated: ${state}`)
    if (state === 'on') {
      this.radio.turn('on')
      this.scan.startSoon()
    } else if (state === 'off') {
      this.radio.turn('off')
      this.scan.end()
      this.connections.closeAll()
      void this.radio.askForPower()
    } else if (state === 'unauthorized') {
      // iPhones ask the user by themselves, and tell the answer so.
      this.endBleManager()
      this.radio.setPhase('refused')
    }
  }

  private takeDiscovered({ id, name, rssi }: Peripheral) {
    if (!this.scan.isRunning || !name || !deviceTypesRequired.includes(name)) return
    if (this.list.find(id)?.rssi) return
    const device = this.list.add({ id, name, rssi })
    if (device.known) void this.connectToDevice(device)
  }

  private takeReading({ bytes, id }: { bytes: readonly number[]; id: string }) {
    const device = this.list.find(id)
    // Also during a search: one that finds a device that has just measured hears its result only once.
    if (!device) return
    this.connections.of(device)?.notePacket()
    const reading = getDeviceValue(bytes, device.name)
    if (Object.keys(reading).length > 0) device.noteReading()
    // Nobody stands on it any more.
    else if (device.isScale) device.release()
    // Devices repeat themselves.
    const hasNews = Object.entries(reading).some(([key, text]) => this.fieldOutput[key] !== text)
    if (hasNews) this.fieldOutput = { ...this.fieldOutput, ...reading }
  }

  private async followDisconnection({ description, id }: Disconnection) {
    const device = this.list.find(id)
    // An attempt tells its own end.
    if (!device?.connected) return
    this.connections.of(device)?.end('disconnected')
    if (description !== TIMED_OUT) return
    if (!(await this.connectToDevice(device, true))) this.tellFailure(device, 'screens.bluetooth.lost-connection')
  }

  /** An attempt that was given up has not failed. */
  private tellFailure(device: BleDevice, title: TranslationKey) {
    if (device.state === 'couldnt-connect') this.connectionError = { device, title }
  }
}
