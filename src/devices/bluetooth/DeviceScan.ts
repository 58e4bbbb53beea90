import { logFailure } from '@/api'
import { bluetooth } from '@/platform/bluetooth'
import { observeFields } from '@/state'

import { log } from './log'

/** Seconds. */
const LENGTH = 10
/** Milliseconds that the radio needs between two steps. */
const PAUSE = 500

/** The search for devices in reach. */
export class DeviceScan {
  private startedAt: number | null = null
  private next: ReturnType<typeof setTimeout> | undefined
  private readonly prepare: () => void

  /** What has to be done before each search. */
  constructor(prepare: () => void) {
    this.prepare = prepare
    observeFields(this, { except: ['next', 'prepare'] })
  }

  get isRunning() {
    return this.startedAt !== null
  }

  async start() {
    if (this.startedAt !== null) {
      log('Device scan already in progress.')
      // By now the phone should have told its end.
      if (Date.now() - this.startedAt > LENGTH * 1000) this.startAnew()
      return
    }
    this.startedAt = Date.now()
    this.prepare()
    try {
      await bluetooth.scan(LENGTH)
    } catch (failure) {
      logFailure('[Bluetooth]: Error starting scan', failure)
      this.end()
    }
  }

  startSoon() {
    clearTimeout(this.next)
    this.next = setTimeout(() => void this.start(), PAUSE)
  }

  async stop() {
    clearTimeout(this.next)
    try {
      await bluetooth.stopScan()
      this.end()
    } catch (failure) {
      logFailure('[Bluetooth]: Error stopping scan', failure)
    }
  }

  /** The phone no longer searches. */
  end() {
    this.startedAt = null
  }

  private startAnew() {
    void this.stop()
    this.end()
    this.startSoon()
  }
}
