/*
 * Puts a server session, a user store and the auth made from them into one holding and shares it
 * through a context. The hooks each give a part of that holding, so signing in through one shows
 * in the session of the other.
 */
import { createContext, type PropsWithChildren, useContext, useState } from 'react'

import type { LoginAction } from '@/api'
import { OfflineStore, useOffline } from '@/offline'
import { CurrentStorage, useSecureStorage } from '@/storage'

import { noAccounts, useAccounts } from './AccountsProvider'
import { createAuth } from './Auth'
import type { SessionParts } from './SessionParts'
import { ServerSession } from './ServerSession'
import { UserStore } from './UserStore'

const createHolding = (
  outer: Pick<SessionParts, 'accounts' | 'offline' | 'storage'>,
  session = new ServerSession(),
) => {
  const parts = { ...outer, session, user: new UserStore() }
  return { auth: createAuth(parts), parts }
}

const noStorage = new CurrentStorage()
/**
 * Made once, when the module loads: hooks without a provider above them get this holding, not
 * null.
 */
const nobody = createHolding({ accounts: noAccounts, offline: new OfflineStore(noStorage), storage: noStorage })

export const KelvoraAuthContext = createContext(nobody)

/** Signing in and out. */
export const useAuth = () => useContext(KelvoraAuthContext).auth

/** The session with the server, and what the site tells of itself. */
export const useKelvoraAuth = () => useContext(KelvoraAuthContext).parts.session

interface KelvoraAuthProviderProps {
  existingIsAuthed?: boolean
  existingLoginActions?: readonly LoginAction[]
}

export const KelvoraAuthProvider = ({
  existingIsAuthed,
  existingLoginActions,
  children,
}: PropsWithChildren<KelvoraAuthProviderProps>) => {
  const accounts = useAccounts()
  const offline = useOffline()
  const storage = useSecureStorage()
  // The initializer runs on mounting only, so later values of the two `existing` props don't reach
  // the session, and rendering again doesn't lose it.
  const [holding] = useState(() =>
    createHolding({ accounts, offline, storage }, new ServerSession(existingIsAuthed, existingLoginActions)),
  )
  return <KelvoraAuthContext value={holding}>{children}</KelvoraAuthContext>
}
