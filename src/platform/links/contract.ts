export interface Links {
  /** The link that started the app, if one did. */
  initial(): Promise<string | null>
  onIncoming(listener: (link: string) => void): () => void
  /** Opens web pages in the system's browser, and "mailto:", "tel:" and app links in their apps. */
  open(address: string): Promise<void>
  canOpen(address: string): Promise<boolean>
  /** Opens a page above the app, for sign-ins. Resolves when the page is closed. */
  openInApp(address: string): Promise<void>
  closeInApp(): void
}
