/**
 * Events leave the app through one narrow client of three calls, and whoever asks for a client has
 * to cope with getting null instead of one.
 */
export type AnalyticsProperties = Readonly<Record<string, unknown>>

export interface AnalyticsOptions {
  writeKey: string
  trackAppLifecycleEvents: boolean
  trackDeepLinks: boolean
  debug: boolean
}

export interface AnalyticsClient {
  track(name: string, properties: AnalyticsProperties): void
  screen(name: string, properties: AnalyticsProperties): void
  identify(userId: string, traits: AnalyticsProperties): void
}

export interface Analytics {
  /** Null without a write key. */
  createClient(options: AnalyticsOptions): AnalyticsClient | null
}
