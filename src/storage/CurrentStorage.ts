import { makeAutoObservable, observableRef } from 'mobx'

import type { SecureStorage } from './SecureStorage'

/** The store of the account that is signed in. */
export class CurrentStorage {
  storage: SecureStorage | null

  constructor(storage: SecureStorage | null = null) {
    this.storage = storage
    makeAutoObservable(this, { storage: observableRef })
  }

  setStorage = (storage: SecureStorage | null) => {
    this.storage = storage
  }
}
