export interface KeyValueStore {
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

/** Whether the device has a store of that name. */
export type StoreExists = (name: string) => boolean

/** Two stores opened under one name share their data. Throws when the store cannot be opened. */
export type OpenKeyValueStore = (name: string, options?: KeyValueOptions) => KeyValueStore
