export interface NetworkState {
  type: 'wifi' | 'ethernet' | 'cellular' | 'other' | 'none'
  isConnected: boolean
  /** True as long as the system has not found out. */
  isInternetReachable: boolean
}

export interface Network {
  current(): Promise<NetworkState>
  onChange(listener: (state: NetworkState) => void): () => void
}
