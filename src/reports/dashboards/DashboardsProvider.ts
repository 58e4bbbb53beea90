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

/** Whoever uses the dashboards has them fetched anew when it is first shown. */
export function useDashboards() {
  const dashboards = useStore()
  useEffect(() => dashboards.follow(), [dashboards])
  return dashboards
}
