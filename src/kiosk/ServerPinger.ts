import { StackActions } from '@react-navigation/native'
import { reaction } from 'mobx'

import { track } from '@/analytics'
import {
  isForNobody,
  isNamed,
  isServerAnswer,
  IUserService,
  logFailure,
  readText,
  type RequestError,
  Retry,
} from '@/api'
import { navigationRef, unsavedWork } from '@/navigation'
import { askServer } from '@/offline'
import { getTranslatedErrorMessage } from '@/session'

import { isKiosk, type KioskParts } from './KioskParts'

/** Milliseconds. A server ends sessions that ask nothing for a while, and a kiosk may stand for hours between two athletes. */
const PAUSE = 120_000

const IP_ADDRESS = /\b(?:(?:25[0-5]|2[0-4]\d|1?\d?\d)\.){3}(?:25[0-5]|2[0-4]\d|1?\d?\d)\b/g

/** Keeps the session of a kiosk open. */
export class ServerPinger {
  private readonly next = new Retry(() => void this.ping(), PAUSE)
  private readonly parts: KioskParts

  constructor(parts: KioskParts) {
    this.parts = parts
  }

  private get isActive() {
    const { auth, offline } = this.parts
    return auth.isAuthed && isKiosk(this.parts) && !offline.isOfflineMode
  }

  /** Until the returned function is called. */
  start() {
    const stop = reaction(
      () => this.isActive,
      (isActive) => {
        this.next.stop()
        if (isActive) this.next.again()
      },
      { fireImmediately: true },
    )
    return () => {
      stop()
      this.next.stop()
    }
  }

  private async ping() {
    try {
      await askServer(this.parts.offline, IUserService.ping())
      if (this.isActive) this.next.stop()
    } catch (error) {
      // The next session has its own.
      if (isForNobody(error)) return
      if (this.isActive) await this.takeFailure(Object(error))
    }
    if (this.isActive) this.next.again()
  }

  private async takeFailure(error: Partial<RequestError>) {
    // Only the server itself can say that the session is over.
    if (!isServerAnswer(error)) {
      const isNoConnection = error.type === 'NoResponse' && !isNamed(error, 'RequestTimeoutException')
      if (!isNoConnection) report('Kelvora Pinger Timeout', error)
      return
    }
    this.next.stop()
    if (!unsavedWork.exists) {
      report('Kelvora Pinger Error', error)
      navigationRef.dispatch(StackActions.push(await this.parts.auth.requireSignIn(), { offlineReconnecting: true }))
    }
  }
}

function report(event: 'Kelvora Pinger Timeout' | 'Kelvora Pinger Error', error: Partial<RequestError>) {
  logFailure(event, error)
  const message = (readText(error.message) ?? '').replaceAll(IP_ADDRESS, 'IP_ADDRESS_REDACTED')
  track(event, { message, translatedError: getTranslatedErrorMessage(error) })
}
