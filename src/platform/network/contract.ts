export interface NetworkState {
  type: 'wifi' | 'cellular' | 'other' | 'none'
  isConnected: boolean
  isInternetReachable: boolean
}

export interface Network {
  current(): Promise<NetworkState>
  onChange(listener: (state: NetworkState) => void): () => void
}
