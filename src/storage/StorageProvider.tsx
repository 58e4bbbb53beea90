/*
 * Hands a `CurrentStorage` down by React context; without a provider, readers share the default
 * one.
 */
import { createContext, type PropsWithChildren, useContext, useState } from 'react'

import { CurrentStorage } from './CurrentStorage'
import type { SecureStorage } from './SecureStorage'

const StorageContext = createContext(new CurrentStorage())

export const useSecureStorage = () => useContext(StorageContext)

interface StorageProviderProps {
  incomingStorage?: SecureStorage
}

export const StorageProvider = ({ incomingStorage, children }: PropsWithChildren<StorageProviderProps>) => {
  // State keeps the first instance: another `incomingStorage` in a later render changes nothing,
  // `setStorage` does.
  const [current] = useState(() => new CurrentStorage(incomingStorage))
  return <StorageContext value={current}>{children}</StorageContext>
}
