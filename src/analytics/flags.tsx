/*
 * Evaluates feature flags for the app, its site and its user. One client is created when the
 * module loads; `ldIdentify` tells it who is asking, the provider hands it to the components, and
 * `closeFlags` ends it for good.
 */
import type { PropsWithChildren } from 'react'

import { formatUrl, kelvoraAPI, logFailure } from '@/api'
import { AppConfig, IS_DEV_MODE } from '@/config'
import { device } from '@/platform/device'
import { type FlagContexts, flags } from '@/platform/flags'

const KNOWN_FLAGS: ReadonlySet<string> = new Set([
  'enable-uuid-on-kiosk-athlete-screen',
  'enable-show-event-in-calendar-filter-on-qpx-app',
])

const launchDarklyClient = flags.createClient({
  mobileKey: IS_DEV_MODE ? AppConfig.LAUNCHDARKLY_KEY_DEV : AppConfig.LAUNCHDARKLY_KEY_PROD,
})

let contexts: FlagContexts = {}

const contextOf = (kind: 'application' | 'organization' | 'user', userId: string): FlagContexts[string] => {
  const serverName = formatUrl(kelvoraAPI.server)
  const siteName = kelvoraAPI.site
  // For user 7 of rowing on club.com the keys are "club.com-rowing" and "club.com-rowing-7".
  if (kind === 'organization') return { key: `${serverName}-${siteName}`, serverName, siteName }
  if (kind === 'user') return { key: `${serverName}-${siteName}-${userId}`, userId }
  const releaseStage = IS_DEV_MODE ? 'development' : 'production'
  return { key: `qpx-app-${device.version}`, name: 'qpx-app', version: device.version, releaseStage }
}

/** Adds what is known by now to the contexts for which flags are evaluated: the app, then its site, then the user. */
export const ldIdentify = async (kind: 'application' | 'organization' | 'user', userId = 'Unknown') => {
  // Replaces the context of this kind and keeps the others. It is stored before the request, so
  // after a failure the next call still sends it.
  contexts = { ...contexts, [kind]: contextOf(kind, userId) }
  try {
    await launchDarklyClient.identify(contexts)
  } catch (error) {
    logFailure('[LAUNCHDARKLY]', error)
  }
}

export const useIsFeatureEnabled = (key: string): boolean => {
  // The hook runs before the key is checked, so that hooks keep their order in each render. A flag
  // that `KNOWN_FLAGS` lacks is off, whatever its value.
  const value = flags.useFlag(key)
  if (KNOWN_FLAGS.has(key)) return value
  console.warn(`LAUNCHDARKLY: "${key}" is not an available feature flag`)
  return false
}

export const FlagsProvider = ({ children }: PropsWithChildren) => (
  <flags.Provider client={launchDarklyClient}>{children}</flags.Provider>
)

export const closeFlags = () => void launchDarklyClient.close()
