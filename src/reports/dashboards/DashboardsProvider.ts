import { useEffect } from 'react'

import { useOffline } from '@/offline'
import { useAuth, useUser } from '@/session'
import { createHolder } from '@/state'

import { DashboardsStore } from './DashboardsStore'

const [Provider, useStore] = createHolder({
  outside: new DashboardsStore(null),
  useParts: () => ({ auth: useAuth(), offline: useOffline(), user: useUser() }),
  create: (parts) => new DashboardsStore(parts),
  start: (store) => store.start(),
})

export const DashboardsProvider = Provider

/** Whoever shows them has them fetched anew at first, and whoever may not see them asks for nothing. */
export function useDashboards({ isShown = true } = {}) {
  const dashboards = useStore()
  useEffect(() => (isShown ? dashboards.follow() : undefined), [isShown, dashboards])
  return dashboards
}
