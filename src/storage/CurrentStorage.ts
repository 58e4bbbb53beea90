import { observeFields } from '@/state'

import type { AccountSettings, KeptAnswers } from './records'
import type { SecureStorage } from './SecureStorage'

/** The signed-in account's settings, as their holder offers them. */
export interface OpenSettings {
  readonly settings: { readonly account: AccountSettings }
  /** Of the account whose settings these are; null while none is open. */
  readonly storage: SecureStorage | null
  /** Tells whether the device keeps the change. */
  setMultipleSettings(changes: { account: Partial<AccountSettings> }): boolean
  /** Like `setMultipleSettings`, for what changes many times in a row: it is written shortly after the last change. */
  setSoon(account: Partial<AccountSettings>): void
}

/** The store of the account that is signed in. */
export class CurrentStorage {
  storage: SecureStorage | null
  /** For the rooms below the settings: what their holder keeps in memory it also writes, so nobody writes beside it. */
  openSettings: OpenSettings | null = null

  constructor(storage: SecureStorage | null = null) {
    this.storage = storage
    observeFields(this)
  }

  /** What the server has answered, for working without a connection; nothing while no account is open. */
  get kept(): KeptAnswers | undefined {
    return this.openSettings?.storage ? this.openSettings.settings.account : undefined
  }

  keep(answers: Partial<KeptAnswers>) {
    if (this.openSettings?.storage) this.openSettings.setSoon(answers)
  }

  /** The same for what nobody could open the app by without a connection, if it were ended a moment later. */
  keepAtOnce(answers: Partial<KeptAnswers>) {
    if (this.openSettings?.storage) this.openSettings.setMultipleSettings({ account: answers })
  }

  setStorage = (storage: SecureStorage | null) => {
    this.storage = storage
  }

  setOpenSettings(settings: OpenSettings | null) {
    this.openSettings = settings
  }
}
