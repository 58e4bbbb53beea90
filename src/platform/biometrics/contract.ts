export type BiometryType = 'face' | 'fingerprint' | 'iris'

export interface Biometrics {
  /** Nothing when the device has none or the user has set none up. */
  available(): Promise<BiometryType | null>
  /**
   * Gives whether the person was recognised; a cancelled prompt is false. Where it `takesDeviceCode`, whoever can unlock
   * the device passes as well.
   */
  prompt(message: string, cancelText: string, takesDeviceCode: boolean): Promise<boolean>
}
