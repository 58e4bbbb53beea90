/*
 * Builds one FormsStore when the provider mounts, starts it after that and stops it through the
 * function that start returns; without a provider, components read an empty store.
 */
import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react'

import { useAuth, useUser } from '@/session'

import { FormsStore } from './FormsStore'

const FormsContext = createContext(new FormsStore(null))

export const useForms = () => useContext(FormsContext)

export const FormsProvider = ({ children }: PropsWithChildren) => {
  const [auth, user] = [useAuth(), useUser()]
  const [store] = useState(() => new FormsStore({ auth, user }))
  useEffect(() => store.start(), [store])
  return <FormsContext value={store}>{children}</FormsContext>
}
