import { makeAutoObservable, observableRef } from 'mobx'

import { keepAwake } from '@/platform/keep-awake'

import { daysSince } from './days'
import type { HealthAccess } from './HealthAccess'
import type { HealthSync } from './HealthSync'
import { NOTHING_CHOSEN, type SyncErrors } from './SyncErrors'
import { SyncRun } from './SyncRun'

/** Days of the first sync. */
const HISTORY = 90

/** The sync that people start. What fails in it arrives the next time: each goes back to the last one that was complete. */
export class SyncByHand {
  /** The one that is under way, or the next one. */
  run = new SyncRun()
  private readonly access: HealthAccess
  private readonly errors: SyncErrors
  private readonly sync: HealthSync

  constructor(access: HealthAccess, errors: SyncErrors, sync: HealthSync) {
    this.access = access
    this.errors = errors
    this.sync = sync
    makeAutoObservable<this, 'access' | 'errors' | 'sync'>(this, {
      run: observableRef,
      access: false,
      errors: false,
      sync: false,
    })
  }

  /**
   * Everything since the last sync, with the screen on. Before the first one `agree` asks the user, and resolves once they
   * have agreed to a long history.
   */
  syncAll = async (agree: () => Promise<unknown>) => {
    if (this.sync.current) return
    keepAwake.start()
    this.errors.setErrors([])
    const { enabledForms, lastSyncTime } = this.access
    if (enabledForms.length === 0) {
      this.errors.setError(NOTHING_CHOSEN)
    } else {
      const days = lastSyncTime === undefined ? HISTORY : daysSince(lastSyncTime)
      const run = new SyncRun()
      this.run = run
      this.sync.begin(run)
      if (lastSyncTime === undefined) await agree()
      await this.sync.syncForms(enabledForms, days, run)
      this.end(run)
    }
    keepAwake.end()
  }

  /** Part of a sync that `endSyncProcess` ends. */
  syncData = async (formName: string, days: number) => {
    // Whoever has signed in since has nothing to do with the former user's.
    if (!this.run.isOf(this.sync.account)) this.run = new SyncRun()
    const { run } = this
    await this.sync.syncForm(formName, days, run)
    if (run.hasFailed) this.sync.end(run)
  }

  endSyncProcess = (isComplete = true) => {
    this.end(this.run, isComplete)
  }

  /** Keeps the time, unless something has failed. */
  private end(run: SyncRun, isComplete = true) {
    if (this.run === run) this.run = new SyncRun()
    this.sync.end(run)
    if (!isComplete || run.hasFailed || !this.sync.isWanted(run)) return
    // A phone that was put away in the middle may go on days later, when the first forms lack those days.
    const isLong = run.began > 0 && daysSince(run.began) > 1
    this.access.keepSyncTime(isLong ? run.began : Date.now())
  }
}
