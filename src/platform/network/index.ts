import * as SystemNetwork from 'expo-network'
import { Platform } from 'react-native'

import type { Network, NetworkState } from './contract'

export * from './contract'

const { NetworkStateType } = SystemNetwork

const types: Partial<Record<SystemNetwork.NetworkStateType, NetworkState['type']>> = {
  [NetworkStateType.NONE]: 'none',
  [NetworkStateType.WIFI]: 'wifi',
  [NetworkStateType.WIMAX]: 'wifi',
  [NetworkStateType.ETHERNET]: 'ethernet',
  [NetworkStateType.CELLULAR]: 'cellular',
  // Browsers do not tell. They run on desks, where nobody pays for the amount of data.
  ...(Platform.OS === 'web' && { [NetworkStateType.UNKNOWN]: 'ethernet' }),
}

const translate = (state: SystemNetwork.NetworkState): NetworkState => ({
  type: (state.type && types[state.type]) ?? 'other',
  isConnected: state.isConnected ?? false,
  isInternetReachable: state.isInternetReachable ?? true,
})

export const network: Network = {
  current: async () => translate(await SystemNetwork.getNetworkStateAsync()),
  onChange(listener) {
    let last = ''
    const subscription = SystemNetwork.addNetworkStateListener((reported) => {
      const state = translate(reported)
      const text = JSON.stringify(state)
      // Android also tells of each change in a signal's strength.
      if (text !== last) listener(state)
      last = text
    })
    return () => subscription.remove()
  },
}
