/** What the app reads of a message. */
export interface PushMessage {
  title?: string
  body?: string
}

export interface Push {
  /** Asks the user where the system wants it; provisional permission counts as granted. */
  requestPermission(): Promise<boolean>
  /** The token by which the push service reaches this installation. Rejects when the device has none. */
  token(): Promise<string>
  /**
   * No message reaches this installation any more until `token` is asked for again, which gives another one then. Rejects
   * on Android without a connection.
   */
  giveUpToken(): Promise<void>
  /** Messages that arrive while the app is in the foreground. */
  onMessage(listener: (message: PushMessage) => void): () => void
  /**
   * Messages that arrive while it is not, apart from those that the system shows by itself. Registered once, before the
   * root component.
   */
  onBackgroundMessage(handler: (message: PushMessage) => void): void
}
