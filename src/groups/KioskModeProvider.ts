import { makeAutoObservable, observableRef, reaction } from 'mobx'

import type { AppNavigation } from '@/navigation'
import { handleAthleteMigrationLogin, type KioskMigrationPayload, useAuth } from '@/session'
import { createHolder } from '@/state'

type Auth = ReturnType<typeof useAuth>

interface ExpectedEntryProgress {
  formId: number
  users: readonly { id: number; completed: number }[]
}

/**
 * A device that a whole team shares. Still to be built: kiosk mode is off, and the settings that the former apps hand
 * over are dropped. Their users are signed in all the same.
 */
export class KioskModeStore {
  /** What the former kiosk app handed over, until it is applied. */
  migrationData: KioskMigrationPayload | null = null
  readonly isExpectedEntriesEnabled = false
  /** How many entries of a form each athlete has made, for the forms that expect some. */
  readonly expectedEntriesData: readonly ExpectedEntryProgress[] = []
  private readonly auth: Auth | null

  constructor(auth: Auth | null) {
    this.auth = auth
    makeAutoObservable<this, 'auth'>(this, { auth: false, migrationData: observableRef }, { autoBind: true })
  }

  setMigrationData(payload: KioskMigrationPayload | null) {
    this.migrationData = payload
  }

  /** Ends the hand-over of the former kiosk app. Its settings are for kiosk mode to apply. */
  async handleKioskMigration() {
    this.setMigrationData(null)
  }

  /**
   * At a kiosk a step runs only once the coach has shown who they are. `stepAfterPin` takes its place when it has to
   * return first to the screen that asked.
   */
  secureNavigation(_navigation: AppNavigation, step: () => void, _stepAfterPin = step) {
    step()
  }

  async fetchExpectedEntriesOfUserForForm(_userId: number, _formId: number) {}

  /** Signs in as the user of the former mobile app. */
  async handleAthleteMigrationLogin(cipher: string, iv: string, pin: string) {
    if (!this.auth) throw new Error('Nobody can sign in outside the holder of kiosk mode')
    return handleAthleteMigrationLogin(this.auth, { cipher, iv }, pin)
  }

  /** Gets the former mobile app's settings, which nothing applies yet. */
  async handleAthleteMigration(_cipher: string, _iv: string, _pin: string) {}
}

export const [KioskModeProvider, useKioskMode] = createHolder({
  outside: new KioskModeStore(null),
  useParts: useAuth,
  create: (auth) => new KioskModeStore(auth),
  start: (store, auth) =>
    reaction(
      () => auth.loginActions,
      // What was handed over to somebody who has given up or signed out isn't for the next user.
      (loginActions) => loginActions ?? store.setMigrationData(null),
    ),
})
