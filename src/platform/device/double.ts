/*
 * Gives fixed facts in one shared object; its mapped type takes readonly off, so a fact that a
 * test changes stays changed.
 */
import type { DeviceFacts } from './contract'

export * from './contract'

/** A phone in Vienna. Tests write the facts that they need. */
export const device: { -readonly [fact in keyof DeviceFacts]: DeviceFacts[fact] } = {
  platform: 'ios',
  apiLevel: 0,
  isTablet: false,
  bundleId: 'com.example.qpx',
  appName: 'Varnholt QPX',
  version: '1.0.0',
  buildNumber: '1',
  deviceName: 'Test phone',
  fontScale: 1,
  locales: ['en-GB'],
  country: 'GB',
  timeZone: 'Europe/Vienna',
  uses24HourClock: true,
  // The start of 1970, so the app counts as installed long ago.
  installedAt: async () => 0,
  uniqueId: async () => 'test-device',
  isRooted: async () => false,
}
