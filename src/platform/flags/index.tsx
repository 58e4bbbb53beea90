/*
 * Connects the screens to the LaunchDarkly client without showing them its type. createClient
 * notes the service's client under the object that it returns, Provider looks it up there and
 * passes it down by context, and useFlag subscribes to it. Without a key the context holds
 * undefined and every flag reads false.
 */
import { AutoEnvAttributes, ReactNativeLDClient } from '@launchdarkly/react-native-client-sdk'
import { createContext, use, useCallback, useSyncExternalStore } from 'react'

import type { FlagClient, Flags } from './contract'

export * from './contract'

/** Seconds. Sign-ins wait for the flags, also where the service can't be reached. */
const IDENTIFY_TIMEOUT = 2

/** The service's client behind each of ours; one made without a key has none. */
const services = new WeakMap<FlagClient, ReactNativeLDClient>()

const ServiceContext = createContext<ReactNativeLDClient | undefined>(undefined)

function createClient({ mobileKey }: { mobileKey: string }): FlagClient {
  if (!mobileKey) {
    console.info('Feature flags are off: this build has no key for them.')
    return { identify: async () => {}, close: async () => {} }
  }
  const service = new ReactNativeLDClient(mobileKey, AutoEnvAttributes.Enabled)
  const client: FlagClient = {
    identify: (contexts) => service.identify({ kind: 'multi', ...contexts }, { timeout: IDENTIFY_TIMEOUT }),
    close: () => service.close(),
  }
  services.set(client, service)
  return client
}

export const flags: Flags = {
  createClient,

  Provider({ client, children }) {
    const service = services.get(client)
    return <ServiceContext value={service}>{children}</ServiceContext>
  },

  useFlag(key) {
    const service = use(ServiceContext)
    // Stays the same function while the service does; a new one each time would make React
    // subscribe again on every render.
    const subscribe = useCallback(
      (listener: () => void) => {
        service?.on('change', listener)
        return () => service?.off('change', listener)
      },
      [service],
    )
    // The event also comes for other flags, but React renders the caller again only when this
    // boolean differs.
    return useSyncExternalStore(subscribe, () => service?.boolVariation(key, false) ?? false)
  },
}
