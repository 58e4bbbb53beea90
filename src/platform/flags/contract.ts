import type { ComponentType, PropsWithChildren } from 'react'

/** The contexts for which flags are evaluated, by kind; each has its key and attributes. */
export type FlagContexts = Readonly<Record<string, Readonly<Record<string, string>> & { readonly key: string }>>

export interface FlagClient {
  /** Replaces all contexts. Resolves when the flags' values for them have arrived; rejects when the service fails. */
  identify(contexts: FlagContexts): Promise<void>
  close(): Promise<void>
}

export interface FlagOptions {
  mobileKey: string
}

export interface Flags {
  /** Without a key it gives a client that knows no flag. */
  createClient(options: FlagOptions): FlagClient
  /** Hands the client's flags to the screens inside it. */
  Provider: ComponentType<PropsWithChildren<{ client: FlagClient }>>
  /** The flag's value, false while it has none. Renders the caller anew when it changes. */
  useFlag(key: string): boolean
}
