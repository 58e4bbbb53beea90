export type BiometryType = 'face' | 'fingerprint' | 'iris'

export interface Biometrics {
  /** Nothing when the device has none or the user has set none up. */
  available(): Promise<BiometryType | null>
  /** Gives whether the person was recognised; a cancelled prompt is false. */
  prompt(message: string, cancelText: string): Promise<boolean>
}
