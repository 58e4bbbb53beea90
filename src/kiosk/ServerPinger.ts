import { StackActions } from '@react-navigation/native'
import { reaction } from 'mobx'

import { track } from '@/analytics'
import { isForNobody, isNamed, isServerAnswer, IUserService, logFailure, readText, type RequestError } from '@/api'
import { navigationRef, unsavedWork } from '@/navigation'
import { askServer } from '@/offline'
import { getTranslatedErrorMessage } from '@/session'
import { observeFields } from '@/state'

import { isKiosk, type KioskParts } from './KioskParts'

/** Milliseconds. A server ends sessions that ask nothing for a while, and a kiosk may stand for hours between two athletes. */
const PAUSE = 120_000
const MAX_FAILURES = 3

const IP_ADDRESS = /\b(?:(?:25[0-5]|2[0-4]\d|1?\d?\d)\.){3}(?:25[0-5]|2[0-4]\d|1?\d?\d)\b/g

/** Keeps the session of a kiosk open. */
export class ServerPinger {
  /** In a row, since somebody has signed in. */
  private failures = 0
  private timer: ReturnType<typeof setTimeout> | undefined
  private readonly parts: KioskParts

  constructor(parts: KioskParts) {
    this.parts = parts
    observeFields(this, { except: ['timer', 'parts'] })
  }

  get isActive() {
    const { auth, offline } = this.parts
    return auth.isAuthed && isKiosk(this.parts) && !offline.isOfflineMode && this.failures < MAX_FAILURES
  }

  /** Until the returned function is called. */
  start() {
    const stops = [
      reaction(
        () => this.parts.auth.isAuthed,
        () => this.setFailures(0),
      ),
      reaction(
        () => this.isActive,
        (isActive) => (isActive ? this.arm() : this.disarm()),
        { fireImmediately: true },
      ),
      () => this.disarm(),
    ]
    return () => stops.forEach((stop) => stop())
  }

  private arm() {
    this.disarm()
    this.timer = setTimeout(() => void this.ping(), PAUSE)
  }

  private disarm() {
    clearTimeout(this.timer)
  }

  private async ping() {
    try {
      await askServer(this.parts.offline, IUserService.ping())
      if (this.isActive) this.setFailures(0)
    } catch (error) {
      // The next session has its own.
      if (isForNobody(error)) return
      if (this.isActive) await this.takeFailure(Object(error))
    }
    if (this.isActive) this.arm()
  }

  private async takeFailure(error: Partial<RequestError>) {
    // Only the server itself can say that the session is over.
    if (!isServerAnswer(error)) {
      this.setFailures(this.failures + 1)
      const isNoConnection = error.type === 'NoResponse' && !isNamed(error, 'RequestTimeoutException')
      if (!isNoConnection) report('Kelvora Pinger Timeout', error)
    } else if (!unsavedWork.exists) {
      report('Kelvora Pinger Error', error)
      navigationRef.dispatch(StackActions.push(await this.parts.auth.requireSignIn(), { offlineReconnecting: true }))
    }
  }

  private setFailures(count: number) {
    this.failures = count
  }
}

function report(event: 'Kelvora Pinger Timeout' | 'Kelvora Pinger Error', error: Partial<RequestError>) {
  logFailure(event, error)
  const message = (readText(error.message) ?? '').replaceAll(IP_ADDRESS, 'IP_ADDRESS_REDACTED')
  track(event, { message, translatedError: getTranslatedErrorMessage(error) })
}
