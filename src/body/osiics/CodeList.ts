import { reaction, runInAction } from 'mobx'

import { logFailure } from '@/api'
import { askServer, fetchInjuryCodes, type OfflineForms, type OfflineStore } from '@/offline'
import { observeFields } from '@/state'
import type { OSIICSEntry } from '@/storage'

/** The codes that the server offers. Until they are there, it has those that the device has kept. */
export class CodeList {
  codes: readonly OSIICSEntry[] = []
  hasFailed = false
  /** A form that was left wants no answer: by then another account may be signed in. */
  private isOpen = false
  private readonly offline: Pick<OfflineStore, 'isOfflineMode' | 'whileOnline'>
  private readonly forms: Pick<OfflineForms, 'osiicsDatabase' | 'setOSIICSDatabase'>

  constructor(offline: CodeList['offline'], forms: CodeList['forms']) {
    this.offline = offline
    this.forms = forms
    observeFields(this, { except: ['forms', 'isOpen', 'offline'] })
  }

  /** Also asks as soon as there is a connection, until the returned function is called. */
  open() {
    this.isOpen = true
    const stop = reaction(
      () => this.offline.isOfflineMode,
      () => void this.load(),
      { fireImmediately: true },
    )
    return () => {
      this.isOpen = false
      stop()
    }
  }

  async load() {
    if (this.codes.length === 0) this.codes = this.forms.osiicsDatabase
    this.hasFailed = this.offline.isOfflineMode && this.codes.length === 0
    if (this.offline.isOfflineMode) return
    try {
      const codes = await askServer(this.offline, fetchInjuryCodes())
      if (this.isOpen && codes.length > 0) this.keep(codes)
    } catch (error) {
      logFailure('Failed to fetch OSIICS options', error)
      runInAction(() => (this.hasFailed = this.codes.length === 0))
    }
  }

  private keep(codes: readonly OSIICSEntry[]) {
    this.codes = codes
    this.forms.setOSIICSDatabase(codes)
  }
}
