/*
 * Measures the storage through a MobX reaction that watches the kept forms, databases and queue,
 * and returns the latest result.
 */
import { reaction } from 'mobx'
import { useEffect, useState } from 'react'

import { useSettings } from '@/settings'
import { Fetched } from '@/state'

import { useOfflineQueue } from '../../OfflineProvider'
import { measureStorage, type StorageSizes } from '../../storageSizes'

/** Measured when the screen opens, and after each change of what is kept. */
export function useStorageSizes() {
  // Made once per mount, so results outlast renders.
  const [sizes] = useState(() => new Fetched<StorageSizes>('[OFFLINE] Measuring the device'))
  const { settings } = useSettings()
  const queue = useOfflineQueue()
  // Returns the reaction's disposer, which ends it on unmount. The first run is immediate; later
  // ones wait 200 ms, so a burst of changes is measured together.
  useEffect(
    () =>
      reaction(
        () => [settings.account.offlineFormData, settings.account.offlineDatabases, queue.queue],
        (kept) => void sizes.fetch(() => measureStorage(kept)),
        { delay: 200, fireImmediately: true },
      ),
    [queue, settings, sizes],
  )
  return sizes.value
}
