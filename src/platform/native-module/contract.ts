/** What the app's own native code offers on Android; elsewhere nothing is stored and nothing happens. */
export interface KelvoraModule {
  /** The credentials that a former app left on this device. */
  getCredentials(app: string): Promise<string | null>
  removeCredentials(app: string): Promise<void>
  setNativeOptOut(optOut: boolean): void
}
