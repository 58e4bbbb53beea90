import { action, compareShallow, makeObservable, observable, observableRef } from 'mobx'

import { type AccountSettings, type AppSettings, type Copies, defaultStorage, type SecureStorage } from '@/storage'

import { DEFAULT_ACCOUNT_SETTINGS, DEFAULT_APP_SETTINGS } from './defaults'

export interface SettingsState {
  app: AppSettings
  account: AccountSettings
}

type AnySetting = AppSettings & AccountSettings

/** Readers are told of the settings that they read. What a setting holds is replaced as a whole. */
const observableSettings = <Settings extends object>(settings: Settings): Settings =>
  observable(settings, {}, { deep: false })

/** The server's copies have a record of their own. */
const split = ({
  offlineFormData,
  offlineDatabases,
  offlineCurrentGroup,
  offlineAthletesInCurrentGroup,
  ...settings
}: AccountSettings) => ({
  copies: { offlineFormData, offlineDatabases, offlineCurrentGroup, offlineAthletesInCurrentGroup },
  settings,
})

/** How long after the last of several changes the account's record is written. */
const PAUSE = 50

/**
 * The preferences of the device and the local record of the signed-in account, which also holds the entries that wait
 * to be sent. That record is only ever written to the store that it was read from.
 */
export class SettingsStore {
  readonly settings: SettingsState
  private readonly getDefaultWidgets: () => string[]
  /** Of the account whose settings these are. */
  storage: SecureStorage | null = null
  private isAccountSaved = true
  /** As the device has them in their own record; null while it has none. */
  private savedCopies: Copies | null = null
  private pendingWrite: ReturnType<typeof setTimeout> | undefined

  constructor(getDefaultWidgets: () => string[]) {
    this.getDefaultWidgets = getDefaultWidgets
    this.settings = observableSettings({
      app: observableSettings({ ...DEFAULT_APP_SETTINGS, ...defaultStorage.get('settings') }),
      account: observableSettings({ ...DEFAULT_ACCOUNT_SETTINGS }),
    })
    makeObservable(this, {
      storage: observableRef,
      openAccount: action,
      setMultipleSettings: action,
      setSoon: action,
    })
    this.saveApp()
  }

  /** Reads the record of the account whose store this is; without a store nobody is signed in. */
  openAccount(storage: SecureStorage | null) {
    if (this.pendingWrite !== undefined) this.saveAccount()
    const isSameAccount = storage !== null && storage.id === this.storage?.id
    this.storage = storage
    // What the device could not take is in memory alone: reading would lose it.
    if (!isSameAccount || this.isAccountSaved) {
      const copies = storage?.get('copies')
      this.settings.account = observableSettings({
        ...DEFAULT_ACCOUNT_SETTINGS,
        ...(storage && { ...this.readAccount(storage), ...copies, initialised: true }),
      })
      this.savedCopies = copies ? split(this.settings.account).copies : null
    }
    this.saveAccount()
  }

  /** Like `setMultipleSettings`, for one setting of either part. */
  setSetting = <Key extends keyof AnySetting>(key: Key, value: AnySetting[Key]) => {
    const part = key in DEFAULT_ACCOUNT_SETTINGS ? 'account' : 'app'
    return this.setMultipleSettings({ [part]: { [key]: value } })
  }

  /** Tells whether the device keeps the change. If not, it lasts until the app ends or another account signs in. */
  setMultipleSettings = ({ app, account }: { app?: Partial<AppSettings>; account?: Partial<AccountSettings> }) => {
    Object.assign(this.settings.app, app)
    Object.assign(this.settings.account, account)
    const isAppSaved = !app || this.saveApp()
    return (!account || this.saveAccount()) && isAppSaved
  }

  /** For what changes many times in a row, or is large: the account's record is written once, shortly after. */
  setSoon = (account: Partial<AccountSettings>) => {
    Object.assign(this.settings.account, account)
    clearTimeout(this.pendingWrite)
    this.pendingWrite = setTimeout(() => this.saveAccount(), PAUSE)
  }

  private readAccount(storage: SecureStorage) {
    return { activeWidgets: this.getDefaultWidgets(), ...storage.get('settings') }
  }

  private saveApp() {
    return defaultStorage.set('settings', this.settings.app)
  }

  private saveAccount() {
    clearTimeout(this.pendingWrite)
    this.pendingWrite = undefined
    const { storage } = this
    const { copies, settings } = split(this.settings.account)
    const areCopiesSaved = compareShallow(copies, this.savedCopies) || Boolean(storage?.set('copies', copies))
    if (areCopiesSaved) this.savedCopies = copies
    // The version before has them in the settings, where they stay until they stand elsewhere.
    const areSettingsSaved = storage?.set('settings', this.savedCopies ? settings : this.settings.account)
    this.isAccountSaved = areCopiesSaved && Boolean(areSettingsSaved)
    return this.isAccountSaved
  }
}
