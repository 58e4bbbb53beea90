import { reaction } from 'mobx'

import { HealthAccess } from './HealthAccess'
import { type BackgroundParts, BackgroundSync } from './BackgroundSync'
import { HealthSync } from './HealthSync'
import { createSyncByHand } from './syncByHand'
import { SyncErrors } from './SyncErrors'

/** Apple Health, as the rest of the app works with it. */
export type HealthKit = ReturnType<typeof createHealthKit>['healthKit']

export function createHealthKit(parts: BackgroundParts) {
  const errors = new SyncErrors()
  const access = new HealthAccess(parts, errors)
  const sync = new HealthSync(parts, access, errors)
  const background = new BackgroundSync(parts, access, errors, sync)

  const healthKit = {
    get hasHealthKitAccess() {
      return access.hasHealthKitAccess
    },
    get enabledForms() {
      return access.enabledForms
    },
    get availableHealthKitForms() {
      return access.availableHealthKitForms
    },
    get lastSyncTime() {
      return access.lastSyncTime
    },
    get errors() {
      return errors.list
    },
    get isSyncing() {
      return sync.current !== undefined
    },
    get syncEventsCompleted() {
      return sync.current?.completed ?? 0
    },
    /** An expected number, which grows with what the health store turns out to hold. */
    get syncEventsTotal() {
      return sync.current?.total ?? { current: 0 }
    },
    initializeHealthKit: access.initializeHealthKit,
    setEnabledForms: access.setEnabledForms,
    switchForm: access.switchForm,
    switchAllForms: access.switchAllForms,
    syncAll: createSyncByHand(access, errors, sync),
  }

  /** Goes on for as long as the app runs. */
  function start() {
    const stops = [
      access.start(),
      background.start(),
      // They tell of one person's health.
      reaction(
        () => parts.storage.storage?.id,
        () => errors.forget(),
      ),
    ]
    return () => stops.forEach((stop) => stop())
  }

  return { healthKit, start }
}
