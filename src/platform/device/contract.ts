export interface DeviceFacts {
  readonly platform: 'ios' | 'android' | 'web'
  /** Android's API level; 0 elsewhere. */
  readonly apiLevel: number
  readonly isTablet: boolean
  /** The installed app's identifier, as the server knows the app by. */
  readonly bundleId: string
  readonly appName: string
  readonly version: string
  readonly buildNumber: string
  readonly deviceName: string
  readonly fontScale: number
  /** Language tags, the preferred one first ("de-AT"). */
  readonly locales: readonly string[]
  /** Two letters, upper case; empty when the device tells none. */
  readonly country: string
  readonly timeZone: string
  readonly uses24HourClock: boolean
  /** Stays the same for as long as the app is installed. */
  uniqueId(): Promise<string>
  /** In milliseconds. Updates don't change it, and removing the app does. */
  installedAt(): Promise<number>
  /** Whether the system's own protection seems to have been taken off ("jail-broken"). */
  isRooted(): Promise<boolean>
}
