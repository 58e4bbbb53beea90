export interface Links {
  /** The link that started the app, if one did. */
  initial(): Promise<string | null>
  onIncoming(listener: (link: string) => void): () => void
  /** Rejects when nothing on the device opens the address. Opens web pages in the system's browser, and "mailto:", "tel:" and app links in their apps. */
  open(address: string): Promise<void>
  canOpen(address: string): Promise<boolean>
  /**
   * Opens a provider's page for sign-ins above the app. It ends at `returnAddress`, which comes in as a link. Whoever
   * signed in there before isn't let in again without a question, as far as the system and the provider allow for that.
   * Resolves when the page is closed or, on Android and in browsers, open.
   */
  openInApp(address: string, returnAddress: string): Promise<void>
  /** Does nothing when no page is open. */
  closeInApp(): void
  /** This app's page of the system's settings. */
  openSettings(): Promise<void>
}
