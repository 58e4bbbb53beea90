import { type FieldOutput, type Packet, readOximeter, readScale, readThermometer } from './packets'

interface SupportedDevice {
  /** The names under which it announces itself. */
  deviceName: readonly string[]
  modelName: string
  deviceType: 'Thermometer' | 'Pulse Oximeter' | 'Scale'
  deviceManufacturer: string
  helpTextKey: string | null
  /** What forms call its readings. Some forms have its name in that place. */
  bleProperties: readonly string[]
  /** Where its readings come from. */
  service: string
  characteristic: string
  readPacket: (packet: Packet) => FieldOutput
  /** Where it takes commands. */
  txCharacteristic?: string
  /** Without these it sends nothing. */
  startCommands?: readonly number[][]
}

const SUPPORTED_DEVICES: readonly SupportedDevice[] = [
  {
    deviceName: ['Kinsa'],
    modelName: 'QuickCare Thermometer',
    deviceType: 'Thermometer',
    deviceManufacturer: 'Kinsa',
    helpTextKey: null,
    bleProperties: ['kinsa-thermometer-c', 'kinsa-thermometer-f', 'kinsa-thermometer', 'Kinsa'],
    service: '00000000-006b-746c-6165-4861736e694b',
    characteristic: '00000002-006b-746c-6165-4861736e694b',
    readPacket: readThermometer,
  },
  {
    deviceName: ['MightySat'],
    modelName: 'MightySat Pulse Oximeter',
    deviceType: 'Pulse Oximeter',
    deviceManufacturer: 'Masimo',
    helpTextKey: null,
    bleProperties: ['masimo-pulseox-spo2', 'masimo-pulseox-pr', 'masimo-pulseox-pi', 'masimo-pulseox', 'MightySat'],
    service: '54c21000-a720-4b4f-11e4-9fe20002a5d5',
    characteristic: '54c21002-a720-4b4f-11e4-9fe20002a5d5',
    readPacket: readOximeter,
    txCharacteristic: '54c21001-a720-4b4f-11e4-9fe20002a5d5',
    startCommands: [
      [0x77, 0x02, 0x01, 0x07],
      [0x77, 0x05, 0x03, 0x0b, 0x00, 0x03, 0xdf],
    ],
  },
  {
    deviceName: ['ShekelScales', 'Healthweigh'],
    modelName: 'Healthweigh Scale',
    deviceType: 'Scale',
    deviceManufacturer: 'Rice Lake',
    helpTextKey: 'rice-lake-healthweigh',
    bleProperties: [
      'rice-lake-healthweigh-kg',
      'rice-lake-healthweigh-lbs',
      'rice-lake-healthweigh',
      'rice-lake-h150-10-7',
      'ShekelScales',
    ],
    service: '1248181d-8421-1000-8000-00805f9b34fa',
    characteristic: '12482a9d-8421-1000-8000-00805f9b34fa',
    readPacket: readScale,
  },
]

/** All of them, or the one that announces itself so; null for one that the app can't read. */
export function getSupportedDevices(): readonly SupportedDevice[]
export function getSupportedDevices(name: string): SupportedDevice | null
export function getSupportedDevices(name?: string) {
  if (!name) return SUPPORTED_DEVICES
  return SUPPORTED_DEVICES.find(({ deviceName }) => deviceName.includes(name)) ?? null
}

/** Every name that a search looks for. */
export const deviceTypesRequired = getSupportedDevices().flatMap(({ deviceName }) => deviceName)

/** The device that gives a reading, by what forms call that. */
export function getDeviceName(reading: string) {
  const device = SUPPORTED_DEVICES.find(({ bleProperties }) => bleProperties.includes(reading))
  const { deviceName = null, modelName = null, helpTextKey = null } = device ?? {}
  return { deviceName, modelName, helpTextKey }
}

/** What a device says in one packet, by its name or that of one of its readings; nothing when that is no reading. */
export function getDeviceValue(packet: Packet, selector: string): FieldOutput {
  const device = SUPPORTED_DEVICES.find(({ deviceName, bleProperties }) =>
    [...deviceName, ...bleProperties].includes(selector),
  )
  return device ? device.readPacket(packet) : { value: packet.join('-') }
}
