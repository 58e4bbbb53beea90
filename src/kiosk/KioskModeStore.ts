import type { NavigationAction } from '@react-navigation/native'
import { makeAutoObservable, observableRef, reaction } from 'mobx'

import type { AppRoutes } from '@/navigation'
import { handleAthleteMigrationLogin, hasBiometrics, hasPin, type KioskMigrationPayload } from '@/session'
import type { SavedAccount } from '@/storage'

import type { KioskParts } from './KioskParts'

interface ExpectedEntryProgress {
  formId: number
  users: readonly { id: number; completed: number }[]
}

/** Of a screen, or of the whole app. */
interface Navigation {
  dispatch(action: NavigationAction): void
}

/**
 * A coach's device that a whole team shares: athletes find themselves in the current group and fill in the forms that
 * are offered, and whoever wants anything else has to be the coach.
 */
export class KioskModeStore {
  /** What the former kiosk app handed over, until it is applied. */
  migrationData: KioskMigrationPayload | null = null
  /** How many entries of a form each athlete has made, for the forms that expect some. */
  readonly expectedEntriesData: readonly ExpectedEntryProgress[] = []
  private readonly parts: KioskParts

  constructor(parts: KioskParts) {
    this.parts = parts
    makeAutoObservable<this, 'parts'>(this, { parts: false, migrationData: observableRef }, { autoBind: true })
  }

  /** Whether the device is in the hands of the team. An athlete's own never is. */
  get isExpectedEntriesEnabled() {
    const { settings, user } = this.parts
    return settings.settings.account.kioskMode && user.userTypeCheck() === 'coach'
  }

  disableKioskMode() {
    if (this.parts.settings.settings.account.kioskMode) this.parts.settings.setSetting('kioskMode', false)
  }

  /**
   * The way out of a kiosk: the step is taken once the coach has shown who they are, and at once where there is no kiosk.
   * After a PIN, whose screen then stands on top, `stepAfterPin` takes its place: for a sheet or whatever else has to go
   * back first to the screen that asked.
   */
  secureNavigation(navigation: Navigation, step: () => void, stepAfterPin = step) {
    const account = this.parts.accounts.currentAccount
    if (!this.isExpectedEntriesEnabled) {
      step()
    } else if (account && hasPin(account)) {
      const params: AppRoutes['PIN'] = { onSuccess: stepAfterPin, screenStyle: 'kiosk' }
      // A second press finds the screen that the first one has opened.
      navigation.dispatch({ payload: { name: 'PIN', params }, type: 'NAVIGATE' })
    } else if (account && hasBiometrics(account)) {
      void this.stepAfterBiometrics(account, step)
    } else {
      // Nothing could ever open this kiosk again.
      this.disableKioskMode()
      step()
    }
  }

  async fetchExpectedEntriesOfUserForForm(_userId: number, _formId: number) {}

  setMigrationData(payload: KioskMigrationPayload | null) {
    this.migrationData = payload
  }

  /** Ends the hand-over of the former kiosk app. Its settings are for kiosk mode to apply. */
  async handleKioskMigration() {
    this.setMigrationData(null)
  }

  /** Signs in as the user of the former mobile app. */
  handleAthleteMigrationLogin(cipher: string, iv: string, pin: string) {
    return handleAthleteMigrationLogin(this.parts.auth, { cipher, iv }, pin)
  }

  /** Gets the former mobile app's settings, which nothing applies yet. */
  async handleAthleteMigration(_cipher: string, _iv: string, _pin: string) {}

  /** What goes on for as long as the app runs, until the returned function is called. */
  start() {
    const { auth, settings } = this.parts
    const stops = [
      reaction(
        () => this.isExpectedEntriesEnabled,
        // A form is chosen first at a kiosk, and then everybody taps their own name.
        (isKiosk) => isKiosk && settings.setSetting('athleteSelectionFirst', false),
        { fireImmediately: true },
      ),
      reaction(
        () => auth.loginActions,
        // What was handed over to somebody who has given up or signed out isn't for the next user.
        (loginActions) => loginActions ?? this.setMigrationData(null),
      ),
    ]
    return () => stops.forEach((stop) => stop())
  }

  private async stepAfterBiometrics(account: SavedAccount, step: () => void) {
    const { accounts, auth } = this.parts
    const isRecognised = await auth.biometricsCheck(account)
    if (isRecognised && accounts.currentAccount?.id === account.id) step()
  }
}
