/*
 * Builds the holding behind `useAuth`: a server session and a user store, joined with the
 * accounts, offline state and storage from outside, and the auth made from them all. When it
 * starts, what unsaved people left behind is cleared in the background.
 */
import { logFailure, type LoginAction } from '@/api'
import { OfflineStore, useOffline } from '@/offline'
import { createHolder } from '@/state'
import { CurrentStorage, useSecureStorage } from '@/storage'

import { noAccounts, useAccounts } from './AccountsProvider'
import { createAuth } from './Auth'
import { ServerSession } from './ServerSession'
import type { SessionParts } from './SessionParts'
import { UserStore } from './UserStore'

interface HoldingParts extends Pick<SessionParts, 'accounts' | 'offline' | 'storage'> {
  existingIsAuthed?: boolean
  existingLoginActions?: readonly LoginAction[] | null
}

const createHolding = ({ existingIsAuthed, existingLoginActions, ...outer }: HoldingParts) => {
  const session = new ServerSession(existingIsAuthed, existingLoginActions)
  // The same object goes to `createAuth` and into the holding, so whoever reads `parts` sees the
  // session that auth changes.
  const parts = { ...outer, session, user: new UserStore() }
  return { auth: createAuth(parts), parts }
}

const noStorage = new CurrentStorage()

/** All that `useAuth` and `useUser` give a part of. */
export const [KelvoraAuthProvider, useSessionHolding] = createHolder({
  outside: createHolding({ accounts: noAccounts, offline: new OfflineStore(noStorage), storage: noStorage }),
  useParts: ({
    existingIsAuthed = false,
    existingLoginActions = null,
  }: Pick<HoldingParts, 'existingIsAuthed' | 'existingLoginActions'>) => ({
    existingIsAuthed,
    existingLoginActions,
    accounts: useAccounts(),
    offline: useOffline(),
    storage: useSecureStorage(),
  }),
  create: createHolding,
  start({ auth }) {
    // Not awaited, so nothing waits for the clearing; a failure is logged and doesn't end as an
    // unhandled rejection.
    auth.forgetUnsaved().catch((error: unknown) => logFailure('[AUTH] What is left of people who have gone', error))
    return undefined
  },
})

/** Signing in and out. */
export const useAuth = () => useSessionHolding().auth
