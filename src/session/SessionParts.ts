/*
 * Types only: bundles the five holdings that the session's code is handed together, with
 * references that can't be replaced though the stores behind them change.
 */
import type { OfflineStore } from '@/offline'
import type { CurrentStorage } from '@/storage'

import type { AccountsStore } from './AccountsStore'
import type { ServerSession } from './ServerSession'
import type { UserStore } from './UserStore'

/** What signing in and out works on. */
export interface SessionParts {
  readonly accounts: AccountsStore
  readonly offline: OfflineStore
  readonly session: ServerSession
  readonly storage: CurrentStorage
  readonly user: UserStore
}
