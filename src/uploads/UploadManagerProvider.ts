/*
 * Ties an upload store to the session, from which it reads its account and token; outside a
 * provider, a store that has neither is used.
 */
import { useAccounts, useAuth, useUser } from '@/session'
import { createHolder } from '@/state'

import { UploadStore } from './UploadStore'

export const [UploadManagerProvider, useUploadManager] = createHolder({
  outside: new UploadStore({ accountId: null, getApiV1Token: () => null }),
  useParts: () => ({ accounts: useAccounts(), auth: useAuth(), user: useUser() }),
  create: ({ accounts, auth, user }) =>
    new UploadStore({
      // A getter, so the account is looked up at each read; it is null while nobody is signed in.
      get accountId() {
        return auth.isSignedIn ? (accounts.currentAccount?.id ?? null) : null
      },
      getApiV1Token: () => user.getApiV1Token(),
    }),
  start: (store) => store.start(),
})
