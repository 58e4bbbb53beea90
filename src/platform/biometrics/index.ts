/*
 * Asks the system what biometrics there are and lets it prompt the user, reduced to the contract's
 * plain answers.
 */
import * as System from 'expo-local-authentication'

import type { Biometrics, BiometryType } from './contract'

export * from './contract'

const types: Record<System.AuthenticationType, BiometryType> = {
  [System.AuthenticationType.FINGERPRINT]: 'fingerprint',
  [System.AuthenticationType.FACIAL_RECOGNITION]: 'face',
  [System.AuthenticationType.IRIS]: 'iris',
}

export const biometrics: Biometrics = {
  async available() {
    // Hardware alone is not enough: with nothing enrolled, the answer is null.
    if (!(await System.hasHardwareAsync()) || !(await System.isEnrolledAsync())) return null
    // Only the first type counts: fingerprint listed before face gives 'fingerprint', an empty
    // list null.
    const [type] = await System.supportedAuthenticationTypesAsync()
    return type ? types[type] : null
  },
  async prompt(message, cancelText, takesDeviceCode) {
    const { success } = await System.authenticateAsync({
      cancelLabel: cancelText,
      disableDeviceFallback: !takesDeviceCode,
      promptMessage: message,
    })
    return success
  },
}
