/*
 * Keeps what the app would send in one array, in the order of the calls, so that a test can read
 * it back; clients made here share that array.
 */
import type { Analytics, AnalyticsProperties } from './contract'

export * from './contract'

export interface SentEvent {
  kind: 'track' | 'screen' | 'identify'
  /** The event, the screen or the user's id. */
  name: string
  properties: AnalyticsProperties
}

export const sentEvents: SentEvent[] = []

const record = (kind: SentEvent['kind']) => (name: string, properties: AnalyticsProperties) =>
  void sentEvents.push({ kind, name, properties })

export const analytics: Analytics = {
  createClient: () => ({ track: record('track'), screen: record('screen'), identify: record('identify') }),
}
