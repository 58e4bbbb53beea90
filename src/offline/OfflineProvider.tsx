import { createContext, type PropsWithChildren, useContext, useState } from 'react'

import { OfflineStore } from './OfflineStore'

const OfflineContext = createContext(new OfflineStore())

export const useOffline = () => useContext(OfflineContext)

export const OfflineProvider = ({ children }: PropsWithChildren) => {
  const [store] = useState(() => new OfflineStore())
  return <OfflineContext value={store}>{children}</OfflineContext>
}
