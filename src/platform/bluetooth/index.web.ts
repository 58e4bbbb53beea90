import type { Peripheral } from './contract'
import { ScriptedRadio } from './ScriptedRadio'

export * from './contract'

interface MeasuringDevice extends Peripheral {
  /** One after the other, as people measure in turn. Where one is missing, the device is silent. */
  packets: readonly (readonly number[] | null)[]
}

/** Until the next one has it. */
const HANDED_ON = [null, null]

const DEVICES: readonly MeasuringDevice[] = [
  {
    id: 'thermometer',
    name: 'Kinsa',
    packets: [...[110, 114, 112].map((tenths) => [70, 0, 0, tenths]), ...HANDED_ON],
    rssi: -62,
  },
  {
    id: 'oximeter',
    name: 'MightySat',
    packets: [...[97, 98, 96].map((saturation) => [119, 17, 5, 0, 0, 0, 0, 0, saturation, 0, 72, 0, 14]), ...HANDED_ON],
    rssi: -78,
  },
  {
    id: 'scale',
    name: 'Healthweigh',
    packets: [
      [0, 88, 54],
      [0, 88, 55],
      [0, 0, 0],
    ],
    rssi: -91,
  },
]

/** Milliseconds. */
const CONNECTING = 700
const BETWEEN_READINGS = 2500

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/**
 * No page may use the radio without a dialog of the browser's own, so this one plays the three supported devices.
 * "#devices=away", added to the app's address, takes them out of reach; "#devices=near" brings them back. "#radio=off" is a
 * user who switches Bluetooth off and won't have it on, "#radio=unauthorized" one who refuses it to the app.
 */
class PlayedRadio extends ScriptedRadio {
  private readonly readings = new Map<string, ReturnType<typeof setInterval>>()

  constructor() {
    super()
    this.bringNear(...DEVICES)
    addEventListener('hashchange', () => {
      const news = new URLSearchParams(location.hash.slice(1))
      const place = news.get('devices')
      const state = news.get('radio')
      if (place === 'away') for (const { id } of DEVICES) this.loseDevice(id)
      if (place === 'near') this.bringNear(...DEVICES)
      if (state) {
        this.isEnabledWhenAsked = state === 'on'
        this.turn(state)
      }
    })
  }

  override async connect(id: string) {
    await super.connect(id)
    await wait(CONNECTING)
  }

  override startNotification = async (id: string) => {
    await this.readRSSI(id)
    const packets = DEVICES.find((device) => device.id === id)?.packets ?? []
    let count = 0
    const sendNext = () => {
      const packet = packets[count++ % packets.length]
      if (packet) this.send(id, packet)
    }
    clearInterval(this.readings.get(id))
    this.readings.set(id, setInterval(sendNext, BETWEEN_READINGS))
  }
}

export const bluetooth = new PlayedRadio()
