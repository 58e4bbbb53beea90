import type { DdRumReactNavigationTracking } from '@datadog/mobile-react-navigation'
import type { ComponentType, PropsWithChildren } from 'react'

export interface MonitoringConfig {
  clientToken: string
  environment: string
  applicationId: string
  trackInteractions: boolean
  trackResources: boolean
  trackErrors: boolean
  site: 'EU1'
  nativeCrashReports: boolean
}

/** The reference of a navigation container. */
export interface TrackedNavigation {
  current: Parameters<typeof DdRumReactNavigationTracking.startTrackingViews>[0]
}

export interface Monitoring {
  /** Starts with its first render; without a token nothing is collected. */
  Provider: ComponentType<PropsWithChildren<{ config: MonitoringConfig }>>
  /** From now on every screen that this container shows is a view. */
  trackViews(navigation: TrackedNavigation): void
  /** Goes with everything that is reported from now on. */
  setAttributes(attributes: Readonly<Record<string, string>>): void
  /** Something failed and the app went on without it. */
  reportError(error: unknown): void
}
