/*
 * Shares one PushStore, kept across renders, with what stands below the provider; readers without
 * a provider get the context's default store.
 */
import { createContext, type PropsWithChildren, useContext, useState } from 'react'

import { PushStore } from './PushStore'

const PushContext = createContext(new PushStore())

export const usePushNotification = () => useContext(PushContext)

export const PushNotificationProvider = ({ children }: PropsWithChildren) => {
  const [store] = useState(() => new PushStore())
  return <PushContext value={store}>{children}</PushContext>
}
