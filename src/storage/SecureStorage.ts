import { logFailure, withNumbers } from '@/api'
import { type KeyValueStore, openStore } from '@/platform/key-value'
import { monitoring } from '@/platform/monitoring'

import { ACCOUNT_RECORDS, DEVICE_RECORDS } from './records'
import { readDamaged } from './readDamaged'
import type { Shape, Shaped } from './shapes'
import { takeIn } from './takeIn'
import { writeRecord } from './writeRecord'

type RecordsOf<Shapes> = {
  [Key in keyof Shapes as Key extends `${string}/` ? `${Key}${string}` : Key]: Shaped<Shapes[Key]>
}

/** Those that are still of use when something of them is missing. */
const DIVISIBLE: ReadonlySet<string> = new Set<keyof typeof DEVICE_RECORDS>(['accountOwners', 'accounts', 'settings'])

/** Store and key of each record that could not be read, whichever instance tried. */
const unreadable = new Set<string>()

/** Keeps records under one name on the device. Two instances of a name share them. No operation throws. */
export class SecureStorage<Records extends object = RecordsOf<typeof ACCOUNT_RECORDS>> {
  readonly id: string
  /** The device had no such store before this one was opened. */
  readonly isNew: boolean
  private readonly store: KeyValueStore
  private readonly shapes: ReadonlyMap<string, Shape<unknown>>

  constructor(id: string, shapes: Readonly<Record<string, Shape<unknown>>>, isEncrypted: boolean) {
    this.shapes = new Map(Object.entries(shapes))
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
    const place = `${this.id}/${key}`
    unreadable.delete(place)
    let text: string | undefined
    let value: unknown
    try {
      text = this.store.get(key)
      if (text === undefined) return undefined
      value = JSON.parse(text)
    } catch (error) {
      unreadable.add(place)
      logFailure(`[STORAGE] "${key}"`, error)
      value = text && DIVISIBLE.has(key) ? readDamaged(text) : undefined
    }
    const shape = this.shapes.get(key.replace(/\/.*/s, '/'))
    const record = shape?.(withNumbers(value), () => unreadable.add(place))
    if (record === undefined) unreadable.add(place)
    // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- The shape has just been asked.
    return record as Records[Key] | undefined
  }

  /** Whether the device has more of the record than `get` could read the last time. */
  isDamaged(key: keyof Records & string) {
    return unreadable.has(`${this.id}/${key}`)
  }

  /** Whether something here could not be read the last time, or was put aside for that. It may name or hold anything. */
  get hasUnreadable() {
    return this.keys().some((key) => key.includes('.unreadable.') || unreadable.has(`${this.id}/${key}`))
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
export const defaultStorage = new SecureStorage<RecordsOf<typeof DEVICE_RECORDS>>('default', DEVICE_RECORDS, false)

/** Whether nobody has used the app on this device yet, or since it was removed. */
export const isFirstStart = () => defaultStorage.isNew && !defaultStorage.get('accounts')

/** Opens the store of a saved account. */
export const accountStorage = (accountId: number) => new SecureStorage(`kelvora${accountId}`, ACCOUNT_RECORDS, true)
