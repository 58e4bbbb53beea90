import { reaction } from 'mobx'

import { askServer, fetchInjuryCodes, type OfflineForms, type OfflineStore } from '@/offline'
import { Fetched, observeFields } from '@/state'
import type { OSIICSEntry } from '@/storage'

/** The codes that the server offers. Until they are there, it has those that the device has kept. */
export class CodeList {
  private readonly fetched = new Fetched<readonly OSIICSEntry[]>('[OSIICS]')
  private readonly offline: Pick<OfflineStore, 'isOfflineMode' | 'whileOnline'>
  private readonly forms: Pick<OfflineForms, 'osiicsDatabase' | 'setOSIICSDatabase'>

  constructor(offline: CodeList['offline'], forms: CodeList['forms']) {
    this.offline = offline
    this.forms = forms
    observeFields(this, { except: ['fetched', 'forms', 'offline'] })
  }

  get codes() {
    return this.fetched.value?.length ? this.fetched.value : this.forms.osiicsDatabase
  }

  get hasFailed() {
    return this.codes.length === 0 && (this.offline.isOfflineMode || this.fetched.failure !== null)
  }

  /** Also asks as soon as there is a connection, until the returned function is called. */
  open() {
    const stop = reaction(
      () => this.offline.isOfflineMode,
      () => void this.load(),
      { fireImmediately: true },
    )
    return () => {
      this.fetched.giveUp()
      stop()
    }
  }

  async load() {
    if (this.offline.isOfflineMode) return
    await this.fetched.fetch(
      () => askServer(this.offline, fetchInjuryCodes()),
      (codes) => codes.length > 0 && this.forms.setOSIICSDatabase(codes),
    )
  }
}
