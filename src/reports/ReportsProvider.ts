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

/** Whoever shows them has them fetched anew at first, and whoever may not see them asks for nothing. */
export function useReports({ isShown = true } = {}) {
  const reports = useStore()
  useEffect(() => (isShown ? reports.follow() : undefined), [isShown, reports])
  return reports
}
