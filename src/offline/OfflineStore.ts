import { makeAutoObservable } from 'mobx'

import type { RouteName } from '@/navigation'

/** What the app knows of its connection, and whether the user works on the copies kept on the device. */
export class OfflineStore {
  isOnline = true
  /** Signed in on the offline copy, without a server session. */
  isAuthedOffline = false
  /** The route that the navigator opens after a renewal of the sign-in. */
  reconnectNavScreen: RouteName | null = null

  constructor() {
    makeAutoObservable(this)
  }

  get isOfflineMode() {
    return !this.isOnline
  }

  setIsAuthedOffline(isAuthedOffline: boolean) {
    this.isAuthedOffline = isAuthedOffline
  }

  setReconnectNavScreen(route: RouteName | null) {
    this.reconnectNavScreen = route
  }
}
