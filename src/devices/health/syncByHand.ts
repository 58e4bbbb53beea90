import { keepAwake } from '@/platform/keep-awake'

import { daysSince } from './days'
import type { HealthAccess } from './HealthAccess'
import type { HealthSync } from './HealthSync'
import { NOTHING_CHOSEN, type SyncErrors } from './SyncErrors'
import { SyncRun } from './SyncRun'

/** Days of a form's first sync. */
const HISTORY = 90

/**
 * The sync that people start: everything since the last one that was complete, with the screen on. A form that had no part in
 * that one gets its history. Before that `agree` asks the user, and resolves once they have agreed.
 */
export const createSyncByHand =
  (access: HealthAccess, errors: SyncErrors, sync: HealthSync) => async (agree: () => Promise<unknown>) => {
    if (sync.current) return
    errors.setErrors([])
    const { enabledForms } = access
    if (enabledForms.length === 0) {
      errors.setError(NOTHING_CHOSEN)
      return
    }
    const daysOf = (formName: string) => {
      const time = access.syncTimeOf(formName)
      return time === undefined ? HISTORY : daysSince(time)
    }
    const run = new SyncRun()
    sync.begin(run)
    keepAwake.start()
    try {
      if (enabledForms.some((name) => access.syncTimeOf(name) === undefined)) await agree()
      await sync.syncForms(enabledForms, daysOf, run)
    } finally {
      keepAwake.end()
      sync.end(run)
    }
    // What has failed or was refused arrives the next time.
    if (run.hasFailed || run.hasRefusals || !sync.isWanted(run)) return
    // A phone that was put away in the middle may go on days later, when the first forms lack those days.
    access.keepSyncTime(daysSince(run.began) > 1 ? run.began : Date.now(), enabledForms)
  }
