import type { Flags } from './contract'

export * from './contract'

/** The flag service's client runs on phones only, so that in a browser every flag is off. */
export const flags: Flags = {
  createClient: () => ({ identify: async () => {}, close: async () => {} }),
  Provider: ({ children }) => children,
  useFlag: () => false,
}
