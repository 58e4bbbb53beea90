import { useOffline } from '@/offline'
import { useAccounts, useAuth, useUser } from '@/session'
import { useSettings } from '@/settings'
import { createHolder } from '@/state'

import { GroupsStore } from './GroupsStore'

export const [GroupsProvider, useGroups] = createHolder({
  outside: new GroupsStore(null),
  useParts: () => ({
    accounts: useAccounts(),
    auth: useAuth(),
    offline: useOffline(),
    settings: useSettings(),
    user: useUser(),
  }),
  create: (parts) => new GroupsStore(parts),
  start: (store) => store.start(),
})
