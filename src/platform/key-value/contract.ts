export interface KeyValueStore {
  /** The device had no such store before it was opened. */
  readonly isNew: boolean
  /**
   * What another store has taken in the place of this one, while the device could not open it. Whoever has joined the two
   * clears that one.
   */
  readonly meanwhile?: KeyValueStore | undefined
  get(key: string): string | undefined
  set(key: string, text: string): void
  remove(key: string): void
  clear(): void
  keys(): readonly string[]
}

export interface KeyValueOptions {
  encrypted?: boolean
  /** Where the device keeps the store's generated encryption key. */
  keychainService?: string
  encryptionKey?: string
}

/** Two stores opened under one name share their data. Throws when the store cannot be opened. */
export type OpenKeyValueStore = (name: string, options?: KeyValueOptions) => KeyValueStore
