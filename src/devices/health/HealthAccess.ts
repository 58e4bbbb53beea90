import { compareStructural, reaction } from 'mobx'

import { logFailure } from '@/api'
import { type HealthKitForm, HEALTHKIT_FORMS } from '@/forms/engine'
import type { useForms } from '@/forms/entry'
import { device } from '@/platform/device'
import { health, HKWorkoutTypeIdentifier } from '@/platform/health'
import type { useSettings } from '@/settings'
import { observeFields } from '@/state'
import type { AccountSettings, CurrentStorage } from '@/storage'

import { HealthKitFormPermissions } from './forms'
import { noteFinishedSync } from './missedSync'
import { NOTHING_CHOSEN, type SyncErrors } from './SyncErrors'

export interface AccessParts {
  readonly forms: Pick<ReturnType<typeof useForms>, 'getFormIdByFormName'>
  readonly settings: Pick<ReturnType<typeof useSettings>, 'settings' | 'setMultipleSettings'>
  readonly storage: Pick<CurrentStorage, 'storage'>
}

const ALL_TYPES = Object.values(HealthKitFormPermissions).flat()

/** What the signed-in account lets the app read, and which of the site's health forms it fills. */
export class HealthAccess {
  private readonly parts: AccessParts
  private readonly errors: SyncErrors

  constructor(parts: AccessParts, errors: SyncErrors) {
    this.parts = parts
    this.errors = errors
    observeFields(this, { except: ['parts', 'errors'] })
  }

  get hasHealthKitAccess() {
    return this.settings.hasHealthKitAccess
  }

  get hasBackgroundDelivery() {
    return this.settings.heathKitBackgroundDeliveryEnabled
  }

  /** In the order in which they were chosen. */
  get enabledForms() {
    return this.settings.healthKitEnabledForms
  }

  /** Milliseconds since the epoch; absent before the first sync has brought everything. */
  get lastSyncTime() {
    return this.settings.lastHealthKitSyncTime
  }

  /** The same for one form, which may have been chosen since then. */
  syncTimeOf(formName: string) {
    return this.settings.healthKitSyncedForms.includes(formName) ? this.lastSyncTime : undefined
  }

  /** Those that the site has; none before its forms are known. */
  get availableHealthKitForms(): readonly string[] {
    return HEALTHKIT_FORMS.filter((name) => this.parts.forms.getFormIdByFormName(name) !== undefined)
  }

  /** There is something to sync, and the app may. */
  get isReady() {
    return this.hasHealthKitAccess && this.enabledForms.length > 0 && this.availableHealthKitForms.length > 0
  }

  /** One that is switched off and on again gets its history anew: the app may be allowed to read more of it by now. */
  setEnabledForms = (formNames: readonly string[]) => {
    const healthKitSyncedForms = this.settings.healthKitSyncedForms.filter((name) => formNames.includes(name))
    this.keep({ healthKitEnabledForms: [...formNames], healthKitSyncedForms })
  }

  /** Everything has arrived in these forms, also what the background had missed. */
  keepSyncTime(time: number, formNames: readonly string[]) {
    const { storage } = this.parts.storage
    this.keep({ lastHealthKitSyncTime: time, healthKitSyncedForms: [...formNames] })
    if (storage) noteFinishedSync(storage, time)
  }

  /** Asks the user. Rejects when the phone's health store fails. */
  initializeHealthKit = async () => {
    const isSame = this.watchAccount()
    const isGranted = await this.ask()
    if (!isSame()) return false
    this.keep({ hasHealthKitAccess: isGranted })
    if (isGranted) void this.startDelivery(isSame)
    return isGranted
  }

  /** Switching one on asks the user first. Tells whether the change was made. */
  switchForm = async (formName: HealthKitForm, isOn: boolean) => {
    this.errors.setError(NOTHING_CHOSEN, true)
    if (isOn && !(await this.isAllowed(formName))) return false
    const others = this.enabledForms.filter((name) => name !== formName)
    this.setEnabledForms(isOn ? [...others, formName] : others)
    return true
  }

  switchAllForms = async (isOn: boolean) => {
    if (isOn && !(await this.isAllowed())) return false
    this.setEnabledForms(isOn ? this.availableHealthKitForms : [])
    return true
  }

  /** Forms that the site no longer has are no longer chosen, until the returned function is called. */
  start() {
    return reaction(
      () => this.availableHealthKitForms,
      (available) => {
        const isPartial = available.length > 0 && available.length < HEALTHKIT_FORMS.length
        const kept = this.enabledForms.filter((name) => available.includes(name))
        if (this.hasHealthKitAccess && isPartial && kept.length < this.enabledForms.length) this.setEnabledForms(kept)
      },
      { equals: compareStructural, fireImmediately: true },
    )
  }

  private get settings() {
    return this.parts.settings.settings.account
  }

  private keep(account: Partial<AccountSettings>) {
    this.parts.settings.setMultipleSettings({ account })
  }

  /** Gives whether the same account is still signed in. */
  private watchAccount() {
    const { storage } = this.parts
    const account = storage.storage?.id
    return () => storage.storage?.id === account
  }

  private async isAllowed(formName?: HealthKitForm) {
    const isSame = this.watchAccount()
    const what = formName === undefined ? 'all forms' : 'form'
    try {
      if (await this.requestPermissions(formName)) return isSame()
      console.error(`Error requesting permissions for ${what}`)
    } catch (error) {
      logFailure(`Error requesting permissions for ${what}`, error)
    }
    return false
  }

  /** For what a form is filled with, or for everything. */
  private requestPermissions(formName?: HealthKitForm) {
    return health.requestAuthorization(formName === undefined ? ALL_TYPES : HealthKitFormPermissions[formName])
  }

  private async ask() {
    if (device.platform === 'android' || !(await health.isHealthDataAvailable())) return false
    const isGranted = await this.requestPermissions()
    if (!isGranted) {
      console.log('No permissions granted.')
      this.errors.setError('No permissions granted.')
    }
    return isGranted
  }

  private async startDelivery(isSame: () => boolean) {
    const wasDelivered = this.hasBackgroundDelivery
    try {
      const isDelivered = await health.enableBackgroundDelivery(HKWorkoutTypeIdentifier)
      if (isSame() && !wasDelivered) this.keep({ heathKitBackgroundDeliveryEnabled: isDelivered })
    } catch (error) {
      logFailure('[HEALTHKIT]: Background delivery', error)
    }
  }
}
