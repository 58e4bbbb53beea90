import { track } from '@/analytics'
import {
  askOn,
  compareVersion,
  IApplicationService,
  inTime,
  kelvoraAPI,
  logFailure,
  makeClientTimeString,
  PATIENCE,
  type UserRecord,
} from '@/api'
import { observeFields } from '@/state'
import { accountStorage, type defaultStorage, type SavedAccount } from '@/storage'

import { isSSOLike } from './accountTypes'
import { connectBeside, connectTo } from './siteConnection'

export const hasPin = (account: SavedAccount) => account.pinEnabled ?? account.type === 'pinLogin'

export const hasBiometrics = (account: SavedAccount) => account.biometricEnabled ?? account.type === 'biometricLogin'

/** Whether its server signs devices in by a token of their own. One that tells no version is taken for a new one. */
export const hasDeviceTokens = (account: SavedAccount) => compareVersion(account.kelvoraVersion, '6.13') !== -1

/** The same one at every sign-in, also where the device was too full to note whose it is. */
function stableId(url: string, userId: number) {
  const site = url.split('').reduce((sum, character) => (sum * 31 + character.charCodeAt(0)) % 2 ** 20, 1)
  return (site + 1) * 2 ** 32 + userId
}

/** The accounts saved on this device, and the one that the app is signed in to or about to sign in to. */
export class AccountsStore {
  accounts: readonly SavedAccount[]
  /** Not in the list when its user didn't want to be remembered. The server's connection follows it. */
  currentAccount: SavedAccount | null = null
  private switchCount = 0
  private readonly storage: Pick<typeof defaultStorage, 'get' | 'hasUnreadable' | 'set'>

  constructor(storage: Pick<typeof defaultStorage, 'get' | 'hasUnreadable' | 'set'>) {
    this.storage = storage
    this.accounts = storage.get('accounts') ?? []
    observeFields(this, { except: ['owners', 'storage'] })
    this.setCurrentAccount(this.accounts.find((account) => account.active) ?? null)
  }

  /** Whether the current account signs in without a password of its own. */
  get isSSOAccountType() {
    return isSSOLike(this.currentAccount)
  }

  /** Where people sign in who aren't at work: to one of the accounts that this device knows, if there are any. */
  get signInScreen() {
    return this.accounts.length > 0 ? 'LastLogin' : 'Login'
  }

  /** For an account that is not to be remembered; the others become current by being active. */
  setCurrentAccount(account: SavedAccount | null) {
    this.currentAccount = account
    if (account) connectTo(account.url)
  }

  /** False for an id that no saved account has. Whoever is signed in signs out first. */
  switchAccount(id: number) {
    if (!this.updateAccount(id, { active: true })) return false
    this.switchCount++
    track('Account Switched', { accountAvailable: this.accounts.length, accountSwitched: this.switchCount })
    return true
  }

  /** A new account takes its id from `idFor`. */
  addAccount(account: SavedAccount) {
    if (!account.id || !account.url || !account.username) return false
    this.replaceAccounts([...this.accounts, account], account.active ? account : undefined)
    return true
  }

  /** Its credentials and its entries stay: `forgetAccount` of `useAuth` removes them as well. */
  removeAccount(id: number) {
    if (!this.getAccountById(id)) return false
    this.replaceAccounts(this.accounts.filter((account) => account.id !== id))
    return true
  }

  updateAccount(id: number, changes: Partial<SavedAccount>) {
    const account = this.getAccountById(id)
    if (!account) return false
    const changed = { ...account, ...changes }
    const accounts = this.accounts.map((known) => (known === account ? changed : known))
    this.replaceAccounts(accounts, changes.active || id === this.currentAccount?.id ? changed : undefined)
    return true
  }

  /**
   * The site's clock moves with summer time, also while somebody stays signed in. Whoever reads entries of the server asks
   * for its offset beside them: with a former one they would show another time, and be saved with that. Gives the one known last when there is no answer.
   */
  learnOffset = async () => {
    const { currentAccount } = this
    if (!currentAccount) return undefined
    const at = connectBeside(currentAccount.url)
    const ask = () => IApplicationService.getApplicationDescriptionMobile(makeClientTimeString(), at.site, true)
    try {
      const { timezoneOffset = 0 } = (await inTime(askOn(at, ask), PATIENCE, 'the server')) ?? {}
      this.takeOffset(currentAccount.id, timezoneOffset)
    } catch (error) {
      logFailure("[ACCOUNTS] The site's clock", error)
    }
    return this.currentAccount?.timezoneOffset
  }

  /** What guards the account from now on. One that signs in without a password keeps its type. */
  guardWith(type: 'password' | 'pinLogin' | 'biometricLogin', account: SavedAccount) {
    this.updateAccount(account.id, {
      ...(!isSSOLike(account) && { type }),
      biometricEnabled: type === 'biometricLogin',
      pinEnabled: type === 'pinLogin',
    })
  }

  /** The id of the account that is saved under a name at a site: the connected one, if no other is named. */
  accountExists(username: string, url: string = kelvoraAPI.kelvoraAPIUrl) {
    if (!username) return null
    return this.accounts.find((account) => account.url === url && account.username === username)?.id ?? null
  }

  /** Whether a link to somebody means this account, by the name that it has here or on the server. */
  isAccountOf(account: SavedAccount | null, username: string, url: string) {
    if (account?.url !== url) return false
    const newest = this.owners.findLast((owner) => owner.url === url && owner.names.includes(username))
    return account.username === username || account.id === newest?.accountId
  }

  /**
   * Whether it is the account of this user, who has signed in by `name`. Names are passed on, so the server's id for the
   * user decides. The version before has kept that only in what it left for working without a connection.
   */
  isOwnedBy(account: SavedAccount | null, user: UserRecord, url: string, name = user.username) {
    if (account?.url !== url) return false
    const ownerId =
      this.ownerOf(account.id)?.userId ?? accountStorage(account.id).get('settings')?.offlineUser?.user?.id
    if (ownerId !== undefined) return ownerId === user.id
    const names = [name, user.username, user.emailAddress].map((known) => known?.toLowerCase())
    return names.includes(account.username.toLowerCase())
  }

  getAccountById(id: number | undefined) {
    return this.accounts.find((account) => account.id === id)
  }

  clearActiveAccount() {
    this.replaceAccounts(this.accounts.map((account) => ({ ...account, active: false })))
    this.currentAccount = null
  }

  /**
   * The id for an account of this user at the connected site. It is the same one at every sign-in, remembered or not and
   * by whatever name, as it names the store with the entries that wait for the server. Some people are saved twice: then
   * it is the account that they have opened, or named.
   */
  idFor(user: UserRecord, name = user.username, openedId?: number): number {
    const url = kelvoraAPI.kelvoraAPIUrl
    const userId = user.id
    const own = this.accounts.filter((account) => this.isOwnedBy(account, user, url, name))
    const saved =
      own.find(({ id }) => id === openedId) ??
      own.find(({ username }) => username === name) ??
      own.find(({ active }) => active) ??
      own[0]
    const accountId =
      saved?.id ??
      this.owners.find((owner) => owner.url === url && owner.userId === userId)?.accountId ??
      stableId(url, userId)

    const others = this.owners.filter((owner) => owner.accountId !== accountId)
    this.storage.set('accountOwners', [...others, { accountId, url, userId, names: [name, user.username] }])
    return accountId
  }

  /**
   * Of people who weren't to be remembered, or whose account was removed. While a damaged list of accounts is here, in its
   * place or put aside, nobody knows who that is.
   */
  findUnsaved() {
    const isWhole = this.storage.get('accounts') !== undefined && !this.storage.hasUnreadable
    const ids = this.owners.map(({ accountId }) => accountId)
    return isWhole ? ids.filter((id) => !this.getAccountById(id) && id !== this.currentAccount?.id) : []
  }

  /** Nothing is left that its user would have to find again. */
  disown(accountId: number) {
    this.storage.set(
      'accountOwners',
      this.owners.filter((owner) => owner.accountId !== accountId),
    )
  }

  /** Whoever has signed in last comes last. */
  private get owners() {
    return this.storage.get('accountOwners') ?? []
  }

  private ownerOf(id: number) {
    return this.owners.find(({ accountId }) => accountId === id)
  }

  private takeOffset(id: number, timezoneOffset: number) {
    const account = this.currentAccount
    if (account?.id !== id || account.timezoneOffset === timezoneOffset) return
    if (!this.updateAccount(id, { timezoneOffset })) this.setCurrentAccount({ ...account, timezoneOffset })
  }

  private replaceAccounts(accounts: readonly SavedAccount[], current?: SavedAccount) {
    this.accounts = current?.active
      ? accounts.map((account) => (account === current ? account : { ...account, active: false }))
      : accounts
    this.storage.set('accounts', [...this.accounts])
    if (current) this.setCurrentAccount(current)
  }
}
