/*
 * Shares one `AccountsStore` through a context and, on iOS, passes its accounts to
 * `copyCredentials` for as long as the provider is mounted.
 */
import { reaction } from 'mobx'
import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react'

import { device } from '@/platform/device'
import { defaultStorage } from '@/storage'

import { AccountsStore } from './AccountsStore'
import { copyCredentials } from './credentialsCopy'

/** Keeps nothing: for what is drawn outside the holder. */
export const noAccounts = new AccountsStore({ get: () => undefined, set: () => false })

const AccountsContext = createContext(noAccounts)

export const useAccounts = () => useContext(AccountsContext)

export const AccountsProvider = ({ children }: PropsWithChildren) => {
  // Made in an initializer, as a plain `new` here would read the storage again at each render.
  const [store] = useState(() => new AccountsStore(defaultStorage))
  useEffect(() => {
    if (device.platform !== 'ios') return undefined
    // The accounts loaded with the store are no change, so only `fireImmediately` gets them
    // copied. The returned function ends the reaction on unmount.
    return reaction(() => store.accounts, copyCredentials, { fireImmediately: true })
  }, [store])
  return <AccountsContext value={store}>{children}</AccountsContext>
}
