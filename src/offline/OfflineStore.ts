import { reaction, when } from 'mobx'

import {
  apiTokenOf,
  appFailure,
  kelvoraAPI,
  logFailure,
  type LoginResult,
  Retry,
  setRequestConfig,
  type UserRecord,
} from '@/api'
import type { RouteName } from '@/navigation'
import { lifecycle } from '@/platform/lifecycle'
import { network, type NetworkState } from '@/platform/network'
import { observeFields } from '@/state'
import { accountStorage, type CurrentStorage, type OfflineTerm, type SecureStorage } from '@/storage'

import { fetchAcceptedTerms } from './acceptedTerms'
import { isInternetReachable, isServerReachable } from './reachability'

/** The session with the server, as the room that signs users in offers it. */
export interface ServerSession {
  /** Open, with every step of the sign-in done. */
  readonly isAuthed: boolean
  /** Milliseconds between the device's time and the server's. */
  readonly timezoneOffset: number | undefined
  /** Asks the server for it. */
  learnOffset: () => Promise<number | undefined>
  setIsAuthed: (isAuthed: boolean) => void
}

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
  /** Where whoever is at work signs in again. The navigator opens it, at a kiosk for the coach alone. */
  reconnectNavScreen: RouteName | null = null
  /** The answer of the newest sign-in, or what the device has kept of it. */
  user: LoginResult | null = null
  private terms: readonly OfflineTerm[] = []
  private session: ServerSession | null = null
  /** The account whose terms are up to date. */
  private termsKeptFor: SecureStorage | null = null
  private runningCheck: object | null = null
  /** The system takes the network for one that leads nowhere. */
  private isDoubted = false
  /** A network may be there long before the server is. */
  private readonly nextCheck = new Retry(() => void this.checkConnection())
  private readonly current: CurrentStorage

  constructor(current: CurrentStorage) {
    this.current = current
    observeFields(this, {
      except: ['current', 'isDoubted', 'nextCheck', 'runningCheck', 'termsKeptFor', 'whileOnline'],
    })
  }

  /** Screens work with what the device keeps: nothing else can be had until the server knows the user again. */
  get isOfflineMode() {
    return !this.isOnline || (this.isAuthedOffline && !this.session?.isAuthed)
  }

  /** The server can be asked in the user's name. */
  get hasSession() {
    return this.isOnline && this.session !== null && this.session.isAuthed
  }

  /** Whether copies for working without a connection may be fetched now. What people enter is sent in any case. */
  get mayDownload() {
    return (
      this.hasSession &&
      !(this.isUsingMobileData && this.current.openSettings?.settings.account.offlineMobileDataDisabled)
    )
  }

  get timezoneOffset() {
    return this.session?.timezoneOffset
  }

  async learnOffset() {
    return this.session?.learnOffset()
  }

  /** What somebody at work has to know of the connection. */
  get trouble(): 'offline' | 'connecting' | 'signedOut' | null {
    if (!this.isOnline) return 'offline'
    if (!this.isOfflineMode) return null
    return this.renewalFailures > 0 ? 'signedOut' : 'connecting'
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

  setSession(session: ServerSession | null) {
    this.session = session
  }

  /** The user goes on without the server, which is asked for a new session as soon as it can be. */
  loseSession() {
    this.session?.setIsAuthed(false)
    this.isAuthedOffline = true
  }

  getApiToken = () => apiTokenOf(this.user?.user)

  /** A server that is down is no connection: whoever has come in without it works on with what is here until it answers. */
  loseServer() {
    if (!this.isOnline) return
    this.isOnline = false
    this.nextCheck.again()
  }

  /** The server's answer. It rejects when the connection goes meanwhile: a request can take minutes to notice. */
  async whileOnline<Answer>(answer: Promise<Answer>): Promise<Answer> {
    // What has begun without a known connection may still reach the server.
    if (!this.isOnline) return answer
    const loss = when(() => !this.isOnline)
    const lost = loss.then((): never => {
      throw appFailure('NoResponse')
    })
    return Promise.race([answer, lost]).finally(() => loss.cancel())
  }

  /** The answer of the newest sign-in. It is kept for signing in offline as soon as the account's store is open. */
  setUser(user: LoginResult | null) {
    this.user = user
  }

  /** The signed-in user's record has changed, like their favourites. */
  updateUser(record: UserRecord) {
    if (this.user?.user.id === record.id) this.user = { ...this.user, user: record }
  }

  /** The documents that the user is asked to accept, kept like the user. */
  setTerms(terms: readonly OfflineTerm[]) {
    this.terms = terms
    this.termsKeptFor = null
  }

  /** Opens the account's store. False when it can't be used without a connection: nobody has signed in online here. */
  openOfflineAccount(accountId: number | undefined) {
    if (!accountId) return false
    const accountStore = accountStorage(accountId)
    if (this.current.storage?.id !== accountStore.id) this.current.setStorage(accountStore)
    return Boolean(accountStore.get('settings')?.offlineUser?.user)
  }

  getOfflineTerms(): readonly OfflineTerm[] {
    return this.current.kept?.offlineTerms ?? []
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
    this.current.keep({ offlineTerms })
  }

  /** Follows the connection and the account in use until the returned function is called. */
  start() {
    let newest: NetworkState | undefined
    const readNetwork = async () => {
      const before = newest
      const state = await network.current()
      // What is reported meanwhile is newer.
      if (newest === before) this.takeNetworkState(state)
    }
    const stops = [
      network.onChange((state) => {
        newest = state
        this.takeNetworkState(state)
      }),
      lifecycle.onStateChange((state) => state === 'active' && void readNetwork()),
      () => setRequestConfig({ onSilence() {} }),
      reaction(
        () => this.hasSession && this.account && this.user,
        (user) => user && this.current.keepAtOnce({ offlineUser: user }),
      ),
      reaction(
        () => this.hasSession && this.account,
        (account) => account && account !== this.termsKeptFor && void this.keepTerms(account),
      ),
    ]
    // iPhones believe in every network, also in one that leads nowhere.
    setRequestConfig({ onSilence: () => void (this.isOnline && !this.runningCheck && this.checkConnection()) })
    void readNetwork()
    return () => {
      this.nextCheck.stop()
      stops.forEach((stop) => stop())
    }
  }

  private get account() {
    return this.current.openSettings?.storage ?? null
  }

  /**
   * Some networks keep the system from asking its own servers, as those of schools and clubs do. So it can say of a network
   * that it leads nowhere, and be wrong: the app asks itself then, and what it has found out counts from there on.
   */
  private takeNetworkState({ type, isConnected, isInternetReachable: mayBeReachable }: NetworkState) {
    const isNewDoubt = !mayBeReachable && !this.isDoubted
    this.isDoubted = !mayBeReachable
    this.isUsingMobileData = type !== 'wifi' && type !== 'ethernet'
    this.nextCheck.stop()
    if (!isConnected || isNewDoubt) {
      // The answer of a check that is under way says nothing about this moment.
      this.runningCheck = null
      this.isOnline = false
    }
    if (isConnected && !this.isOnline && !this.runningCheck) void this.checkConnection()
  }

  private async checkConnection() {
    const check = {}
    this.runningCheck = check
    // The networks of clubs and schools may let through little more than their own server. Whoever is new here has still to
    // name theirs, and learns from it whether it answers.
    const isReachable =
      !kelvoraAPI.site || (!this.isAuthedOffline && (await isInternetReachable())) || (await isServerReachable())
    if (this.runningCheck !== check) return
    this.runningCheck = null
    this.setIsOnline(isReachable)
    if (!isReachable) this.nextCheck.again()
  }

  private setIsOnline(isOnline: boolean) {
    this.isOnline = isOnline
  }

  private async keepTerms(account: SecureStorage) {
    const accepted = await fetchAcceptedTerms().catch((error: unknown) => {
      if (this.account === account) logFailure('[OFFLINE]', error)
      return null
    })
    // Nobody waits for it once the account has closed.
    if (this.account !== account) return
    if (accepted) this.termsKeptFor = account
    const ids = new Set(this.terms.map((term) => term.id))
    const others = (accepted ?? this.getOfflineTerms()).filter((term) => !ids.has(term.id))
    this.current.keep({ offlineTerms: [...this.terms, ...others] })
  }
}
