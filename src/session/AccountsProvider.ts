/*
 * Holds an `AccountsStore` over the default storage for the app and, on iOS, passes its accounts
 * to `copyCredentials`, at the start and again whenever the list is replaced.
 */
import { reaction } from 'mobx'

import { device } from '@/platform/device'
import { createHolder } from '@/state'
import { defaultStorage } from '@/storage'

import { AccountsStore } from './AccountsStore'
import { copyCredentials } from './credentialsCopy'

/** Keeps nothing: for what is drawn outside the holder. */
export const noAccounts = new AccountsStore({ get: () => undefined, hasUnreadable: false, set: () => false })

export const [AccountsProvider, useAccounts] = createHolder({
  outside: noAccounts,
  create: () => new AccountsStore(defaultStorage),
  // Gives back the function that ends the reaction.
  start: (store) =>
    device.platform === 'ios' ? reaction(() => store.accounts, copyCredentials, { fireImmediately: true }) : undefined,
})
