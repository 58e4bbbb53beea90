/*
 * Sends no report anywhere: attributes are merged key by key, a later value replacing an earlier
 * one, and errors pile up in order.
 */
import type { Monitoring } from './contract'

export * from './contract'

/** What goes with every report. */
export const monitoredAttributes: Record<string, string> = {}

export const reportedErrors: unknown[] = []

export const monitoring: Monitoring = {
  Provider: ({ children }) => children,
  trackViews: () => {},
  setAttributes: (attributes) => void Object.assign(monitoredAttributes, attributes),
  reportError: (error) => void reportedErrors.push(error),
}
