import { logFailure, withNumbers } from '@/api'
import { type KeyValueStore, openStore } from '@/platform/key-value'
import { monitoring } from '@/platform/monitoring'

import type {
  AccountOwner,
  AccountSettings,
  AppSettings,
  EncryptedPayload,
  KnownBleDevice,
  OfflineQueueEntry,
  SavedAccount,
  StoredFile,
  UnfinishedAccount,
  UnfinishedForm,
} from './records'
import { readDamaged } from './readDamaged'
import { takeIn } from './takeIn'
import { writeRecord } from './writeRecord'

interface DeviceRecords {
  settings: Partial<AppSettings>
  accounts: SavedAccount[]
  /** Of everybody who has signed in on this device, remembered or not. */
  accountOwners: AccountOwner[]
  /** Somebody has signed out, and the server may still send their messages here. */
  isPushMuted: boolean
  /** Site address and user name of whoever was the last to be registered for messages on this device. */
  pushOwner: string
  /** For which form the newest picker has opened, and where that will hold what is picked. */
  picking: { form: string; path: string }
  keychainProfiles: EncryptedPayload
  bleDevices: KnownBleDevice[]
}

interface AccountRecords {
  settings: Partial<AccountSettings>
  /** Since when health data is missing on the server that the background should have brought. */
  missedHealthSync: number
  /** When all health data had arrived there, by hand or in the background. */
  finishedHealthSync: number
  /** Of the entries that this device has sent lately. */
  savedEntryIds: readonly number[]
  /** An entry for the server that has changed since the settings were written; null for one that has gone. */
  [entry: `entry/${number}`]: OfflineQueueEntry | null
  /** By the time at which the form was opened. */
  [form: `unfinished/${number}`]: UnfinishedForm | UnfinishedAccount
  /** Of a file that was added on this device, by its pair: null until the server has it. */
  [file: `file/${string}`]: StoredFile | null
}

/** Those that are still of use when something of them is missing. */
const DIVISIBLE: ReadonlySet<string> = new Set<keyof DeviceRecords>(['accountOwners', 'accounts', 'settings'])

/** Store and key of each record that could not be read, whichever instance tried. */
const unreadable = new Set<string>()

/** Keeps records under one name on the device. Two instances of a name share them. No operation throws. */
export class SecureStorage<Records extends object = AccountRecords> {
  readonly id: string
  /** The device had no such store before this one was opened. */
  readonly isNew: boolean
  private readonly store: KeyValueStore

  constructor(id: string, isEncrypted: boolean) {
    this.id = id.replaceAll(/[^A-Za-z0-9_\s]/g, '')
    console.log(`[SECURE-STORAGE]: Initialising Storage Instance with ID: ${this.id}`)
    this.store = openStore(this.id, isEncrypted ? { encrypted: true, keychainService: `${this.id}-mmkv` } : {})
    this.isNew = this.store.isNew
    const { meanwhile } = this.store
    if (meanwhile) this.attempt(() => takeIn(this.store, meanwhile))
    if (!this.isNew && this.keys().length === 0)
      monitoring.reportError(new Error(`The store ${this.id} has become empty`))
  }

  keys() {
    return this.store.keys()
  }

  /**
   * Gives nothing for an absent record, and for one that cannot be read no more than what is whole in it. `set` and
   * `isDamaged` keep the two apart.
   */
  get<Key extends keyof Records & string>(key: Key): Records[Key] | undefined {
    let text: string | undefined
    try {
      text = this.store.get(key)
      const record = text === undefined ? undefined : withNumbers(JSON.parse(text))
      unreadable.delete(`${this.id}/${key}`)
      return record
    } catch (error) {
      unreadable.add(`${this.id}/${key}`)
      logFailure(`[STORAGE] "${key}"`, error)
      // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- As above, it's what was written there.
      return text && DIVISIBLE.has(key) ? (withNumbers(readDamaged(text)) as Records[Key]) : undefined
    }
  }

  /** Whether the device has more of the record than `get` could read the last time. */
  isDamaged(key: keyof Records & string) {
    return unreadable.has(`${this.id}/${key}`)
  }

  /**
   * Tells whether the device now holds the record. What `get` could not read may still hold a user's entries: it is
   * put aside first, and stays in its place when even that fails.
   */
  set<Key extends keyof Records & string>(key: Key, record: Records[Key]): boolean {
    return this.attempt(() => {
      if (this.isDamaged(key)) this.putAside(key)
      this.store.set(key, writeRecord(record))
    })
  }

  remove(key: keyof Records & string) {
    this.attempt(() => this.store.remove(key))
  }

  removeAll() {
    this.attempt(() => this.store.clear())
  }

  private putAside(key: keyof Records & string) {
    const text = this.store.get(key)
    if (text !== undefined) this.store.set(`${key}.unreadable.${Date.now()}`, text)
    unreadable.delete(`${this.id}/${key}`)
  }

  private attempt(change: () => void) {
    try {
      change()
      return true
    } catch (error) {
      logFailure('[STORAGE]', error)
      return false
    }
  }
}

/** What belongs to the device, whoever is signed in. */
export const defaultStorage = new SecureStorage<DeviceRecords>('default', false)

/** Whether nobody has used the app on this device yet, or since it was removed. */
export const isFirstStart = () => defaultStorage.isNew && !defaultStorage.get('accounts')

/** Opens the store of a saved account. */
export const accountStorage = (accountId: number) => new SecureStorage(`kelvora${accountId}`, true)
