/*
 * Gives `createHolder` what it needs to share a `GroupsStore`: the hooks that supply its parts,
 * how to create and start it, and a store without groups for outside.
 */
import { useOffline } from '@/offline'
import { useAccounts, useAuth, useUser } from '@/session'
import { createHolder } from '@/state'
import { useSecureStorage } from '@/storage'

import { GroupsStore } from './GroupsStore'

export const [GroupsProvider, useGroups] = createHolder({
  outside: new GroupsStore(null),
  useParts: () => ({
    accounts: useAccounts(),
    auth: useAuth(),
    offline: useOffline(),
    storage: useSecureStorage(),
    user: useUser(),
  }),
  create: (parts) => new GroupsStore(parts),
  start: (store) => store.start(),
})
