import { createContext, type PropsWithChildren, useContext, useState } from 'react'

import { defaultStorage } from '@/storage'

import { AccountsStore } from './AccountsStore'

/** Keeps nothing: for what is drawn outside the holder. */
export const noAccounts = new AccountsStore({ get: () => undefined, set: () => false })

const AccountsContext = createContext(noAccounts)

export const useAccounts = () => useContext(AccountsContext)

export const AccountsProvider = ({ children }: PropsWithChildren) => {
  const [store] = useState(() => new AccountsStore(defaultStorage))
  return <AccountsContext value={store}>{children}</AccountsContext>
}
