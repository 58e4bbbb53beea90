export interface Links {
  /** The link that started the app, if one did. */
  initial(): Promise<string | null>
  onIncoming(listener: (link: string) => void): () => void
  /** Rejects when nothing on the device opens the address. Opens web pages in the system's browser, and "mailto:", "tel:" and app links in their apps. */
  open(address: string): Promise<void>
  canOpen(address: string): Promise<boolean>
  /** Opens a page above the app, for sign-ins. Resolves when it is closed or, on Android and in browsers, open. */
  openInApp(address: string): Promise<void>
  /** Does nothing when no page is open. */
  closeInApp(): void
  /** This app's page of the system's settings. */
  openSettings(): Promise<void>
}
