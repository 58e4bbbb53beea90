/*
 * Shares one `OfflineStore` through a context and keeps it started while the provider is mounted.
 */
import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react'

import { CurrentStorage, useSecureStorage } from '@/storage'

import { OfflineStore } from './OfflineStore'

const OfflineContext = createContext(new OfflineStore(new CurrentStorage()))

export const useOffline = () => useContext(OfflineContext)

export const OfflineProvider = ({ children }: PropsWithChildren) => {
  const current = useSecureStorage()
  // Made once: the store keeps the first `current`, and a later one would not reach it.
  const [store] = useState(() => new OfflineStore(current))
  useEffect(() => store.start(), [store])
  return <OfflineContext value={store}>{children}</OfflineContext>
}
