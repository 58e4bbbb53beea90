import { runInAction } from 'mobx'

import { logFailure, performKelvoraRequest } from '@/api'
import { askServer, type OfflineForms, type OfflineStore } from '@/offline'
import { observeFields } from '@/state'
import type { OSIICSEntry } from '@/storage'

import { readCodes } from './codeValue'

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

  open() {
    this.isOpen = true
    void this.load()
    return () => {
      this.isOpen = false
    }
  }

  async load() {
    this.hasFailed = false
    if (this.codes.length === 0) this.codes = this.forms.osiicsDatabase
    if (this.offline.isOfflineMode) return
    try {
      const reply = await askServer(this.offline, performKelvoraRequest(null, 'GET', 'api/v3/forms/osiics'))
      const codes = readCodes(reply)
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
