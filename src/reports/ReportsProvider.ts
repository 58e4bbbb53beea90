import { useEffect } from 'react'

import { useForms } from '@/forms/entry'
import { useGroups } from '@/groups'
import { useOffline } from '@/offline'
import { useAuth, useUser } from '@/session'
import { createHolder } from '@/state'

import { ReportsStore } from './ReportsStore'

const [Provider, useStore] = createHolder({
  outside: new ReportsStore(null),
  useParts: () => ({
    auth: useAuth(),
    forms: useForms(),
    groups: useGroups(),
    offline: useOffline(),
    user: useUser(),
  }),
  create: (parts) => new ReportsStore(parts),
  start: (store) => store.start(),
})

export const ReportsProvider = Provider

/** Whoever uses the reports has their names fetched anew when it is first shown. */
export function useReports() {
  const reports = useStore()
  useEffect(() => reports.follow(), [reports])
  return reports
}
