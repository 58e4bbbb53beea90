import { makeAutoObservable, observableRef, reaction, when } from 'mobx'

import type { LoginResult, RequestError } from '@/api'
import type { RouteName } from '@/navigation'
import { lifecycle } from '@/platform/lifecycle'
import { network, type NetworkState } from '@/platform/network'
import { accountStorage, type CurrentStorage, type OfflineTerm } from '@/storage'

import { fetchAcceptedTerms } from './acceptedTerms'
import { isInternetReachable, isServerReachable } from './reachability'

/** What the app knows of its connection, and what it keeps of the signed-in account for working without one. */
export class OfflineStore {
  isOnline = true
  isUsingMobileData = true
  /** Signed in on the offline copy, without a server session. */
  isAuthedOffline = false
  /** The sign-in is being renewed after the connection came back. */
  isRenewingLogin = false
  /** In a row, since the connection came back. */
  renewalFailures = 0
  /** The route that the navigator opens after a renewal of the sign-in. */
  reconnectNavScreen: RouteName | null = null
  private user: LoginResult | null = null
  private terms: readonly OfflineTerm[] = []
  private runningCheck: object | null = null
  private readonly current: CurrentStorage

  constructor(current: CurrentStorage) {
    this.current = current
    makeAutoObservable<this, 'current' | 'user' | 'terms' | 'runningCheck'>(this, {
      current: false,
      runningCheck: false,
      terms: observableRef,
      user: observableRef,
      whileOnline: false,
    })
  }

  get isOfflineMode() {
    return !this.isOnline
  }

  /** What somebody at work has to know of the connection. */
  get trouble(): 'offline' | 'signedOut' | null {
    if (this.isOfflineMode) return 'offline'
    return this.isAuthedOffline && this.renewalFailures > 0 ? 'signedOut' : null
  }

  setIsAuthedOffline(isAuthedOffline: boolean) {
    this.isAuthedOffline = isAuthedOffline
  }

  setIsRenewingLogin(isRenewingLogin: boolean) {
    this.isRenewingLogin = isRenewingLogin
  }

  setRenewalFailures(count: number) {
    this.renewalFailures = count
  }

  setReconnectNavScreen(route: RouteName | null) {
    this.reconnectNavScreen = route
  }

  /** The server's answer. It rejects when the connection goes meanwhile: a request can take minutes to notice. */
  async whileOnline<Answer>(answer: Promise<Answer>): Promise<Answer> {
    // What has begun without a known connection may still reach the server.
    if (this.isOfflineMode) return answer
    const loss = when(() => this.isOfflineMode)
    const lost = loss.then((): never => {
      const failure: RequestError = { success: false, type: 'NoResponse' }
      throw failure
    })
    return Promise.race([answer, lost]).finally(() => loss.cancel())
  }

  /** The answer of the newest sign-in. It is kept for signing in offline as soon as the account's store is open. */
  setUser(user: LoginResult | null) {
    this.user = user
  }

  /** The documents that the user is asked to accept, kept like the user. */
  setTerms(terms: readonly OfflineTerm[]) {
    this.terms = terms
  }

  /** Whether the account can be used without a connection: its user has signed in online on this device. */
  hasOfflineUser(accountId: number | undefined) {
    if (!accountId) return false
    const accountStore = accountStorage(accountId)
    if (this.current.storage?.id !== accountStore.id) this.current.setStorage(accountStore)
    return Boolean(accountStore.get('settings')?.offlineUser?.user)
  }

  getOfflineTerms(): readonly OfflineTerm[] {
    return this.settings?.offlineTerms ?? []
  }

  getOfflineTermsToAccept() {
    return this.getOfflineTerms().filter((term) => !term.accepted || term.alwaysAccept)
  }

  toggleOfflineTerm(id: number, accepted: boolean) {
    const terms = this.getOfflineTerms()
    const index = terms.findIndex((term) => term.id === id)
    const term = terms[index]
    if (!term) return
    const offlineTerms = terms.with(index, { ...term, accepted })
    this.current.openSettings?.setMultipleSettings({ account: { offlineTerms } })
  }

  /** Follows the connection and the account in use until the returned function is called. */
  start() {
    const readNetwork = () => void network.current().then(this.takeNetworkState)
    const stops = [
      network.onChange(this.takeNetworkState),
      lifecycle.onStateChange((state) => state === 'active' && readNetwork()),
      reaction(
        () => (this.settings?.initialised ? this.current.storage : null),
        (storage) => {
          if (storage) void this.keepUserAndTerms()
        },
      ),
    ]
    readNetwork()
    return () => stops.forEach((stop) => stop())
  }

  private get settings() {
    return this.current.openSettings?.settings.account
  }

  private readonly takeNetworkState = ({ type, isConnected, isInternetReachable: mayBeReachable }: NetworkState) => {
    this.isUsingMobileData = type !== 'wifi' && type !== 'ethernet'
    if (!isConnected || !mayBeReachable) {
      // The answer of a check that is under way says nothing about this moment.
      this.runningCheck = null
      this.isOnline = false
    } else if (!this.isOnline && !this.runningCheck) {
      void this.checkConnection()
    }
  }

  private async checkConnection() {
    const check = {}
    this.runningCheck = check
    const isReachable = await (this.isAuthedOffline ? isServerReachable() : isInternetReachable())
    if (this.runningCheck !== check) return
    this.runningCheck = null
    this.setIsOnline(isReachable)
  }

  private setIsOnline(isOnline: boolean) {
    this.isOnline = isOnline
  }

  private async keepUserAndTerms() {
    if (!this.isOnline) return
    const { storage, openSettings } = this.current
    if (this.user) openSettings?.setMultipleSettings({ account: { offlineUser: this.user } })
    const accepted = await fetchAcceptedTerms()
    if (this.current.storage !== storage) return
    const ids = new Set(this.terms.map((term) => term.id))
    const others = (accepted ?? this.getOfflineTerms()).filter((term) => !ids.has(term.id))
    openSettings?.setMultipleSettings({ account: { offlineTerms: [...this.terms, ...others] } })
  }
}
