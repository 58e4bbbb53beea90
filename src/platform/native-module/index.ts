import { requireOptionalNativeModule } from 'expo'

import type { KelvoraModule } from './contract'

export * from './contract'

/** For devices on which the module's code doesn't exist. */
const nothingThere: KelvoraModule = {
  getCredentials: async () => null,
  removeCredentials: async () => {},
  setNativeOptOut: () => {},
}

export const kelvoraModule = requireOptionalNativeModule<KelvoraModule>('KelvoraModule') ?? nothingThere
