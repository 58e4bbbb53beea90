/*
 * Holds one network state in memory, at first a connected wifi. `changeNetwork` merges a partial
 * change into it and tells the listeners; losing and regaining the connection both go through it.
 */
import { createEvent } from '../event'

import type { Network, NetworkState } from './contract'

export * from './contract'

const networkChange = createEvent<NetworkState>()

let current: NetworkState = { type: 'wifi', isConnected: true, isInternetReachable: true }

export const network: Network = {
  current: async () => current,
  onChange: networkChange.subscribe,
}

export function changeNetwork(change: Partial<NetworkState>) {
  // Replaced before the event fires, so a listener that asks `current` gets the new state.
  current = { ...current, ...change }
  networkChange.fire(current)
}

export const loseConnection = () => changeNetwork({ type: 'none', isConnected: false, isInternetReachable: false })
export const regainConnection = () => changeNetwork({ type: 'wifi', isConnected: true, isInternetReachable: true })
