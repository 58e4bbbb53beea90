import type { Analytics } from './contract'

export * from './contract'

/** Browsers run the app for development and tests only, which would blur what its users do. */
export const analytics: Analytics = { createClient: () => null }
