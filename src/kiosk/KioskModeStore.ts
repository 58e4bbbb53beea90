import type { NavigationAction } from '@react-navigation/native'
import { reaction } from 'mobx'

import type { AppRoutes } from '@/navigation'
import { handleAthleteMigrationLogin, hasBiometrics, hasPin, type KioskMigrationPayload } from '@/session'
import { observeFields, type WhileWanted } from '@/state'
import type { ExpectedEntryRule, SavedAccount } from '@/storage'

import { ExpectedEntries } from './ExpectedEntries'
import { takeOverAthlete } from './handover/takeOverAthlete'
import { takeOverKiosk } from './handover/takeOverKiosk'
import { isKiosk, type KioskParts } from './KioskParts'
import { ServerPinger } from './ServerPinger'

const MAX_STRANGERS = 3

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
  /** Fingers and faces that weren't recognised, in a row. */
  private strangers = 0
  private readonly parts: KioskParts
  private readonly expected: ExpectedEntries

  constructor(parts: KioskParts) {
    this.parts = parts
    this.expected = new ExpectedEntries(parts)
    observeFields(this, { except: ['parts', 'expected', 'strangers'] })
  }

  /** Whether the device is in the hands of the team. */
  get isKiosk() {
    return isKiosk(this.parts)
  }

  /** Its coach has lost the PIN, and chooses a new one before anything else opens. */
  get isUnguarded() {
    const account = this.parts.accounts.currentAccount
    return this.isKiosk && account !== null && !hasPin(account) && !hasBiometrics(account)
  }

  /** How many entries each athlete of the current group has made, of the forms that expect some; null until counted. */
  get expectedEntriesData() {
    return this.expected.progress
  }

  fetchExpectedEntries() {
    return this.expected.countAll()
  }

  fetchExpectedEntriesOfUserForForm(userId: number, formId: number) {
    return this.expected.countUser(userId, formId)
  }

  /** Takes the place of the form's rule, if it has one. */
  setExpectedEntriesRule(rule: ExpectedEntryRule) {
    const { rules } = this.expected
    const isKnown = rules.some(({ formId }) => formId === rule.formId)
    this.expected.setRules(
      isKnown ? rules.map((known) => (known.formId === rule.formId ? rule : known)) : [...rules, rule],
    )
  }

  removeExpectedEntriesRule({ formId }: Pick<ExpectedEntryRule, 'formId'>) {
    this.expected.setRules(this.expected.rules.filter((rule) => rule.formId !== formId))
  }

  clearAllExpectedEntryRules() {
    this.expected.setRules([])
  }

  /**
   * The way out of a kiosk: the step is taken once the coach has shown who they are, and at once where there is no kiosk.
   * After a PIN, whose screen then stands on top, `stepAfterPin` takes its place: for a sheet or whatever else has to go
   * back first to the screen that asked.
   */
  secureNavigation(navigation: Navigation, step: () => void, stepAfterPin = step) {
    const account = this.parts.accounts.currentAccount
    // At the sign-in everybody shows who they are, whatever follows.
    if (!this.isKiosk || !this.parts.auth.isSignedIn) {
      step()
    } else if (account && hasPin(account)) {
      const params: AppRoutes['PIN'] = { onSuccess: stepAfterPin, screenStyle: 'kiosk' }
      // A second press finds the screen that the first one has opened.
      navigation.dispatch({ payload: { name: 'PIN', params }, type: 'NAVIGATE' })
    } else if (account && hasBiometrics(account)) {
      void this.stepAfterBiometrics(account, step, navigation)
    } else {
      void this.requireSignIn(navigation)
    }
  }

  setMigrationData(payload: KioskMigrationPayload | null) {
    this.migrationData = payload
  }

  /** Takes over what the former kiosk app has handed on. When that fails it can be tried again. */
  async handleKioskMigration(whileWanted: WhileWanted) {
    if (!this.migrationData) return
    await takeOverKiosk(this.parts, this.migrationData, whileWanted)
    this.setMigrationData(null)
  }

  /** Signs in as the user of the former mobile app. */
  handleAthleteMigrationLogin(cipher: string, iv: string, pin: string, whileWanted: WhileWanted) {
    return handleAthleteMigrationLogin(this.parts.auth, { cipher, iv }, pin, whileWanted)
  }

  /** Takes over that app's settings, for a user who is signed in by now. */
  handleAthleteMigration(cipher: string, iv: string, pin: string) {
    return takeOverAthlete(this.parts, { cipher, iv }, pin)
  }

  /** What goes on for as long as the app runs, until the returned function is called. */
  start() {
    const { auth, settings } = this.parts
    const stops = [
      this.expected.start(),
      new ServerPinger(this.parts).start(),
      reaction(
        () => this.isKiosk,
        // A form is chosen first at a kiosk, and then everybody taps their own name.
        (isOn) => isOn && settings.setSetting('athleteSelectionFirst', false),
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

  private async requireSignIn(navigation: Navigation) {
    const name = await this.parts.auth.requireSignIn()
    navigation.dispatch({ payload: { name }, type: 'NAVIGATE' })
  }

  private async stepAfterBiometrics(account: SavedAccount, step: () => void, navigation: Navigation) {
    const { accounts, auth } = this.parts
    const isRecognised = await auth.biometricsCheck(account)
    if (accounts.currentAccount?.id !== account.id) return
    this.strangers = isRecognised ? 0 : this.strangers + 1
    if (isRecognised) step()
    if (this.strangers < MAX_STRANGERS) return
    // A coach with wet hands, or without a sensor that works, has only the password.
    this.strangers = 0
    navigation.dispatch({ payload: { name: 'Login', params: { forgotPin: true } }, type: 'NAVIGATE' })
  }
}
