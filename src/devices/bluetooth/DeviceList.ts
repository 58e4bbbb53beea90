/*
 * Holds found and known devices in one list, and keeps the known ones in storage as well. Storage
 * fills the list through load; forgetFound then thins it out, add puts in or refreshes what turns
 * up, and addKnown and removeKnown write to storage before they touch the list.
 */
import { track } from '@/analytics'
import { observeFields } from '@/state'
import { defaultStorage } from '@/storage'

import { BleDevice, type ListedDevice } from './BleDevice'
import { log } from './log'
import { getSupportedDevices } from './supportedDevices'

const UNKNOWN = 'Unknown'

const reportable = ({ name }: ListedDevice) => {
  const { deviceManufacturer = UNKNOWN, modelName = UNKNOWN, deviceType = UNKNOWN } = getSupportedDevices(name) ?? {}
  return { deviceMaker: deviceManufacturer, deviceName: modelName, deviceType }
}

const readKnown = () => defaultStorage.get('bleDevices') ?? []

/** The devices that a search has found, and those that are known, which the phone keeps. */
export class DeviceList {
  devices: readonly BleDevice[] = []

  constructor() {
    observeFields(this)
  }

  load() {
    this.devices = readKnown().map((device) => new BleDevice(device))
  }

  clear() {
    this.devices = []
  }

  find(id: string) {
    return this.devices.find((device) => device.id === id)
  }

  add(device: ListedDevice) {
    const listed = this.find(device.id)
    // The object stays the same for an id, because Connections looks up a device's connection by
    // the object: a second one would seem unconnected.
    if (listed) {
      listed.name = device.name
      listed.rssi = device.rssi ?? 0
      return listed
    }
    const added = new BleDevice(device)
    this.devices = [...this.devices, added]
    return added
  }

  /** Before a search: what nobody uses has to be found again. */
  forgetFound() {
    this.devices = this.devices.filter(({ connected, known, state }) => connected || known || state === 'connecting')
    for (const device of this.devices) if (!device.connected) device.rssi = 0
  }

  /** Tracked are those that somebody has added by hand. */
  addKnown(device: ListedDevice, isTracked: boolean) {
    const { id, name } = device
    const stored = readKnown()
    // A stored device under a new name counts as new here. Its old entry is filtered out below, so
    // saving leaves one entry for the id.
    if (!stored.some((known) => known.id === id && known.name === name)) {
      log(`Adding known device: ${name}...`)
      const others = stored.filter((known) => known.id !== id)
      defaultStorage.set('bleDevices', [...others, { name, id, rssi: 0, connected: false, known: true }])
    }
    // For a listed device add is passed over, since without an rssi it would set the present one
    // to 0.
    const listed = this.find(id) ?? this.add({ id, name })
    listed.known = true
    if (isTracked) track('Bluetooth Device Added', { ...reportable(device), connectionStatus: 'Established' })
  }

  /** One in reach stays listed. */
  removeKnown({ id }: Pick<ListedDevice, 'id'>) {
    const device = this.find(id)
    if (!device?.known) return
    log(`Removing known device: ${device.name}...`)
    defaultStorage.set(
      'bleDevices',
      readKnown().filter((known) => known.id !== id),
    )
    log('Removed from storage.')
    device.known = false
    // An rssi of 0 means not heard since the last forgetFound or load. A device at -60 stays as a
    // merely found one, one at 0 leaves the list.
    if (device.rssi === 0) this.devices = this.devices.filter((listed) => listed !== device)
    log('Removed from state.')
    track('Bluetooth Device Removed', reportable(device))
  }
}
