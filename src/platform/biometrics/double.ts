import type { Biometrics, BiometryType } from './contract'

export * from './contract'

/** A device without biometrics; a test gives it some, and says whether the next prompts succeed. */
export const biometricState = { type: null as BiometryType | null, recognises: true, prompts: [] as string[] }

export const biometrics: Biometrics = {
  available: async () => biometricState.type,
  async prompt(message) {
    biometricState.prompts.push(message)
    return biometricState.type !== null && biometricState.recognises
  },
}
