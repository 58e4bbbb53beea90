import { logFailure } from '@/api'
import { bluetooth } from '@/platform/bluetooth'
import { device } from '@/platform/device'
import { permissions } from '@/platform/permissions'
import { observeFields } from '@/state'

import { log } from './log'

/** Whether the app has the use of the phone's radio. "failed" where it can't be started, or there is none. */
type Phase = 'new' | 'starting' | 'started' | 'refused' | 'failed' | 'stopped'

/** Before Android 12, whoever finds devices could also find out where the phone is. */
async function isAllowed() {
  if (device.platform !== 'android' || device.apiLevel < 23) return true
  if (device.apiLevel >= 31) return permissions.request('bluetoothScan', 'bluetoothConnect')
  return (await permissions.isGranted('fineLocation')) || permissions.request('fineLocation')
}

async function open(): Promise<Phase> {
  try {
    log('3/6 Checking Permissions...')
    if (!(await isAllowed())) return 'refused'
    log('4/6 Starting BLE Manager...')
    await bluetooth.start()
    log('5/6 BLE Manager started.')
    return 'started'
  } catch (failure) {
    logFailure('[Bluetooth]: Error starting BLE Manager', failure)
    return 'failed'
  }
}

/** The phone's radio, as far as the app may use it. */
export class Radio {
  phase: Phase = 'new'
  /** What the user has switched it to; nothing until the phone has told. */
  position: 'on' | 'off' | null = null

  constructor() {
    observeFields(this)
  }

  get isStarted() {
    return this.phase === 'started'
  }

  get isOn() {
    return this.position === 'on'
  }

  /** Gives whether it has started and is still wanted. */
  async start() {
    this.setPhase('starting')
    const phase = await open()
    if (this.phase !== 'starting') return false
    this.setPhase(phase)
    return phase === 'started'
  }

  setPhase(phase: Phase) {
    this.phase = phase
  }

  turn(position: 'on' | 'off') {
    this.position = position
  }

  /** Its answer comes as news of its position. */
  async askForPower() {
    try {
      await bluetooth.enable()
    } catch {
      log('User didnt enable Bluetooth')
    }
  }
}
