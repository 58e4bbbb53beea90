import type { Monitoring } from './contract'

export * from './contract'

/** The service's library needs a phone. */
export const monitoring: Monitoring = {
  Provider: ({ children }) => children,
  trackViews: () => {},
  setAttributes: () => {},
  reportError: () => {},
}
