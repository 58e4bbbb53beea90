/**
 * Describes how the app reads, locks and follows the direction of the screen.
 */
export type ScreenOrientation = 'portrait' | 'landscape'

export interface Orientation {
  readonly current: ScreenOrientation
  lockPortrait(): void
  lockLandscape(): void
  allowAll(): void
  readonly isLocked: boolean
  /**
   * Returns the function that ends the subscription.
   */
  onChange(listener: (orientation: ScreenOrientation) => void): () => void
}
