export type AppState = 'active' | 'inactive' | 'background'
export type Unsubscribe = () => void

export interface Lifecycle {
  readonly state: AppState
  onStateChange(listener: (state: AppState) => void): Unsubscribe
  /** The newest handler is asked first; one that answers true ends the press. Does nothing where there is no back button. */
  onHardwareBack(handler: () => boolean): Unsubscribe
  /** Keeps the native splash screen up until `hideSplash`. */
  holdSplash(): void
  hideSplash(): void
  /** Starts the app's script anew. What it holds in its memory is gone. */
  restart(): void
}
