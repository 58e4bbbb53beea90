/*
 * Sets up a shared EventSummaryStore over the session and the connection.
 */
import { useOffline } from '@/offline'
import { useAccounts, useAuth, useUser } from '@/session'
import { createHolder } from '@/state'

import { EventSummaryStore } from './EventSummaryStore'

/**
 * The store for outside has no parts, so its fetches return at once.
 */
export const [EventSummaryProvider, useEventSummary] = createHolder({
  outside: new EventSummaryStore(null),
  useParts: () => ({ accounts: useAccounts(), auth: useAuth(), offline: useOffline(), user: useUser() }),
  create: (parts) => new EventSummaryStore(parts),
  start: (store) => store.start(),
})
