import type { Biometrics, BiometryType } from './contract'

export * from './contract'

/** A device without biometrics; a test gives it some, and says who answers the next prompts. */
export const biometricState = {
  type: null as BiometryType | null,
  recognises: true,
  knowsDeviceCode: false,
  prompts: [] as string[],
}

export const biometrics: Biometrics = {
  available: async () => biometricState.type,
  async prompt(message, _cancelText, takesDeviceCode) {
    const { knowsDeviceCode, prompts, recognises, type } = biometricState
    prompts.push(message)
    return type !== null && (recognises || (takesDeviceCode && knowsDeviceCode))
  },
}
