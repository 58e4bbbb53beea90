import type { PermissionName } from '@/api/records'
import type { SavedAccount } from '@/storage/records'

interface SignedInUser {
  userTypeCheck(): 'coach' | 'athlete'
  hasPermission(name: PermissionName): boolean
  /** What file addresses of the server need. */
  getApiV1Token(): string | null
}

interface Accounts {
  currentAccount: SavedAccount | null
  accounts: readonly SavedAccount[]
  setCurrentAccount(account: SavedAccount): void
}

interface Auth {
  isAuthed: boolean
  /** Resolves true once nobody is signed in any more. */
  logout(): Promise<boolean>
}

const nobody: SignedInUser = { getApiV1Token: () => null, hasPermission: () => false, userTypeCheck: () => 'athlete' }
const noAccounts: Accounts = { accounts: [], currentAccount: null, setCurrentAccount: () => {} }
const signedOut: Auth = { isAuthed: false, logout: async () => true }

export const useUser = () => nobody
export const useAccounts = () => noAccounts
export const useAuth = () => signedOut
