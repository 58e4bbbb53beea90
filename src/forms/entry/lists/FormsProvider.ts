import { useAuth, useUser } from '@/session'
import { useSettings } from '@/settings'
import { createHolder } from '@/state'

import { FormsStore } from './FormsStore'

export const [FormsProvider, useForms] = createHolder({
  outside: new FormsStore(null),
  useParts: () => ({ auth: useAuth(), settings: useSettings(), user: useUser() }),
  create: (parts) => new FormsStore(parts),
  start: (store) => store.start(),
})
