/*
 * Gives components one FormsStore made from session and storage; outside the provider they get one
 * without parts, hence without forms.
 */
import { useAuth, useUser } from '@/session'
import { createHolder } from '@/state'
import { useSecureStorage } from '@/storage'

import { FormsStore } from './FormsStore'

export const [FormsProvider, useForms] = createHolder({
  outside: new FormsStore(null),
  useParts: () => ({ auth: useAuth(), storage: useSecureStorage(), user: useUser() }),
  create: (parts) => new FormsStore(parts),
  start: (store) => store.start(),
})
