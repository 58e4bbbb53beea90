/** What a former app of the maker kept of its user. */
export interface FormerCredentials {
  password?: string
  pinCode?: string
}

/** What the app's own native code offers on Android; elsewhere nothing is stored and nothing happens. */
export interface KelvoraModule {
  /** The credentials that a former app, named by its identifier, left on this device. */
  getCredentials(app: string): Promise<FormerCredentials | null>
  removeCredentials(app: string): Promise<void>
  setNativeOptOut(optOut: boolean): void
}
