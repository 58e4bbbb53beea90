/*
 * Drives the BleManager through a Bluetooth double, with fake timers in place of real waiting.
 * Each test begins with a signed-in user, Bluetooth enabled and no stored devices. Devices come
 * near, send bytes or get lost through the double, and the outcome is read from the device list,
 * the status and the latest readings. The double, the permissions and the sign-in are shared, so
 * they are put back after each test.
 */
import { observable, runInAction } from 'mobx'

import { bluetooth } from '@/platform/bluetooth/double'
import { device } from '@/platform/device/double'
import { refusedPermissions } from '@/platform/permissions/double'
import { SettingsStore } from '@/settings/SettingsStore'
import { defaultStorage } from '@/storage'

import { BleManager, BleManagerState } from './BleManager'

const thermometer = { id: 't1', name: 'Kinsa', rssi: -60 }
const scale = { id: 's1', name: 'Healthweigh', rssi: -80 }
const oximeter = { id: 'o1', name: 'MightySat', rssi: -70 }

/**
 * Pending promises get their turn as well, so pass(0) is enough where no timer has to run out.
 */
const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds)

const auth = observable({ isSignedIn: true })
let manager: BleManager
let stop: () => void

/** The app, opened by somebody who is signed in and uses devices. */
const open = () => {
  const settings = new SettingsStore(() => [])
  // Has to come before start(), whose sign-in reaction runs at once and leaves the radio alone
  // while this setting is off.
  settings.setSetting('bluetoothEnabled', true)
  manager = new BleManager({ auth, settings })
  stop = manager.start()
}
const found = (id: string) => manager.bleDevices.find((listed) => listed.id === id)
const states = () => Object.fromEntries(manager.bleDevices.map(({ id, state }) => [id, state]))

beforeEach(async () => {
  jest.useFakeTimers()
  for (const method of ['log', 'warn'] as const) jest.spyOn(console, method).mockImplementation()
  // Known devices outlive a manager in storage, so they have to go before open() loads them.
  defaultStorage.remove('bleDevices')
  open()
  await pass(0)
})

afterEach(() => {
  // Stopping comes first: it removes the listeners, so losing the devices afterwards sets off no
  // reconnection.
  stop()
  for (const { id } of [thermometer, scale, oximeter]) bluetooth.loseDevice(id)
  refusedPermissions.clear()
  Object.assign(device, { apiLevel: 0, platform: 'ios' })
  runInAction(() => (auth.isSignedIn = true))
})

test('a device is found and connected, measures, and is connected by itself from then on', async () => {
  // Names have to match exactly: "kinsa" in small letters and a device without a name are not
  // listed.
  bluetooth.bringNear(thermometer, { id: 'x', name: 'kinsa', rssi: -50 }, { id: 'y', rssi: -50 })
  await pass(500)
  expect(manager.bleManagerStatus).toBe(BleManagerState.SCANNING)
  expect(states()).toEqual({ t1: null })
  await manager.connectToDevice(thermometer)
  await pass(1200)
  // Once it has measured, it says so, and nothing more.
  bluetooth.send('t1', [70, 0, 0, 110])
  expect(manager.fieldOutput).toMatchObject({ 'kinsa-thermometer-c': '36.6' })
  await pass(10_000)
  expect(manager.bleManagerStatus).toBe(BleManagerState.IDLE)

  // The last byte is 4 higher than before and the reading 0.4 higher: 36.6 becomes 37, written
  // without a decimal.
  bluetooth.send('t1', [70, 0, 0, 114])
  expect(manager.fieldOutput).toMatchObject({ 'kinsa-thermometer-c': '37' })
  expect(found('t1')?.status).toBe('Receiving data')
  await pass(1000)
  expect(found('t1')?.status).toBe('Connected')

  bluetooth.loseDevice('t1')
  // This loss counts as a timeout, so the manager tries again by itself. The attempt is still open
  // five seconds later, when the device comes back.
  expect(states()).toEqual({ t1: 'connecting' })
  await pass(5000)
  bluetooth.bringNear(thermometer)
  await pass(0)
  expect(states()).toEqual({ t1: 'connected' })

  stop()
  expect(bluetooth.connected.size).toBe(0)
  // The new manager knows the device from storage alone, and connects it as soon as the search
  // finds it.
  open()
  await pass(500)
  expect(states()).toEqual({ t1: 'connected' })
})

test("a former kiosk's device is connected once it is found, by whatever name the kiosk knew it", async () => {
  // The device is matched by its id. Its announced name then replaces the kiosk's, also in
  // storage, because forms look devices up by name.
  manager.addKnownDevice({ id: 't1', name: 'Thermometer' })
  bluetooth.bringNear(thermometer)
  await pass(500)
  expect(manager.getConnectedDevicesByType(['Kinsa'])).toHaveLength(1)
  expect(defaultStorage.get('bleDevices')).toMatchObject([{ id: 't1', name: 'Kinsa' }])
})

test('a scale is free for the next athlete as soon as one has stepped off it', async () => {
  bluetooth.bringNear(scale)
  await manager.connectToDevice(scale)
  bluetooth.send('s1', [0, 88, 54])
  // Claims the scale for athlete 7. The next packet names no athlete and so keeps the 7.
  found('s1')?.noteReading(7)
  bluetooth.send('s1', [0, 88, 55])
  expect(found('s1')?.athlete).toBe(7)
  // Zeros give no reading, which on a scale means release. The last weight stays in fieldOutput
  // all the same.
  bluetooth.send('s1', [0, 0, 0])
  expect(found('s1')?.athlete).toBeNull()
  expect(manager.fieldOutput).toMatchObject({ 'rice-lake-healthweigh-kg': '70.8' })
})

test('an oximeter is told to begin', async () => {
  bluetooth.bringNear(oximeter)
  void manager.connectToDevice(oximeter)
  await pass(1700)
  expect(bluetooth.written).toEqual([
    [119, 2, 1, 7],
    [119, 5, 3, 11, 0, 3, 223],
  ])
})

test('an attempt that takes too long is given up and told, on the phone as well', async () => {
  // The scale is listed but not near, so the attempt can only run out of time.
  manager.addKnownDevice(scale)
  void manager.connectToDevice(scale)
  // A second press.
  void manager.connectToDevice(scale)
  await pass(15_000)
  expect(states()).toEqual({ s1: 'couldnt-connect' })
  expect(manager.connectionError).toMatchObject({ device: { id: 's1', isScale: true } })
  // Had the phone kept the old attempt, the scale would connect now, behind the manager's back.
  bluetooth.bringNear(scale)
  await pass(0)
  expect(bluetooth.connected.size).toBe(0)

  // Tries the device of the error again; success also closes the error.
  void manager.reconnect()
  await pass(0)
  expect(states()).toEqual({ s1: 'connected' })
  expect(manager.connectionError).toBeNull()
})

test('a device that is forgotten while it is being connected stays forgotten', async () => {
  manager.addKnownDevice(scale)
  void manager.connectToDevice(scale)
  const listed = found('s1')
  // Closes the running attempt as "disconnected". Since only "couldnt-connect" is told to the
  // user, no error appears when the attempt ends.
  if (listed) manager.removeKnownDevice(listed)
  await pass(15_000)
  expect(manager.bleDevices).toEqual([])
  expect(manager.connectionError).toBeNull()
  expect(defaultStorage.get('bleDevices')).toEqual([])
})

test('a device that leaves without a word is no longer shown as connected', async () => {
  bluetooth.bringNear(scale)
  await manager.connectToDevice(scale)
  // Empties the double's connections without announcing a disconnection, so the manager has to
  // notice by itself.
  bluetooth.connected.clear()
  await pass(14_000)
  expect(states()).toEqual({ s1: 'disconnected' })
})

test('a start or a search that fails keeps nobody from the next', async () => {
  stop()
  bluetooth.failures.start = new Error('No Bluetooth support')
  open()
  await pass(500)
  // A failed start shows the same status as a radio that is switched off.
  expect(manager.bleManagerStatus).toBe(BleManagerState.OFF)

  bluetooth.failures.scan = new Error('Scanning too often')
  await manager.initBleManager()
  await pass(500)
  // Shows that the search was really tried and failed. The status must then be IDLE, since a
  // search still marked as running would block the next.
  expect(bluetooth.failures.scan).toBeUndefined()
  expect(manager.bleManagerStatus).toBe(BleManagerState.IDLE)
  manager.scanForDevices()
  expect(manager.bleManagerStatus).toBe(BleManagerState.SCANNING)
})

test('a search waits for the radio, which the user is asked to switch on', async () => {
  bluetooth.isEnabledWhenAsked = false
  bluetooth.turn('off')
  // With the radio off this only checks its state, which leads to asking the user. Once the answer
  // is yes, the search begins without another call.
  manager.scanForDevices()
  await pass(500)
  expect(manager.bleManagerStatus).toBe(BleManagerState.OFF)
  bluetooth.isEnabledWhenAsked = true
  manager.scanForDevices()
  await pass(500)
  expect(manager.bleManagerStatus).toBe(BleManagerState.SCANNING)
})

// Android has separate Bluetooth permissions from API level 31 on; before that, searching needs
// the location permission.
test.each([
  [30, 'fineLocation'],
  [31, 'bluetoothScan'],
] as const)('Android %i: without the permission for "%s" nothing starts until it is given', async (apiLevel, name) => {
  // The manager opened before the test started as on iOS, so platform and refusal have to be set
  // before a new one opens.
  stop()
  Object.assign(device, { apiLevel, platform: 'android' })
  refusedPermissions.add(name)
  open()
  await pass(0)
  expect(manager.bleManagerStatus).toBe(BleManagerState.PERMISSION_DENIED)
  refusedPermissions.clear()
  await manager.initBleManager()
  expect(manager.bleManagerIsStarted).toBe(true)
})

test('whoever signs out while the radio starts leaves no search behind', async () => {
  stop()
  open()
  // No time has passed since opening, so the radio is still starting. When that start completes,
  // it must not undo the stop.
  runInAction(() => (auth.isSignedIn = false))
  await pass(500)
  expect(manager.bleManagerStatus).toBe(BleManagerState.STOPPED)
})
