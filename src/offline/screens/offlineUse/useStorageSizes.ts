import { reaction } from 'mobx'
import { useEffect, useState } from 'react'

import { logFailure } from '@/api'
import { useSettings } from '@/settings'

import { useOfflineQueue } from '../../OfflineProvider'
import { measureStorage, type StorageSizes } from '../../storageSizes'

/** Measured when the screen opens, and after each change of what is kept. */
export function useStorageSizes() {
  const [sizes, setSizes] = useState<StorageSizes | null>(null)
  const { settings } = useSettings()
  const queue = useOfflineQueue()
  useEffect(() => {
    let isShown = true
    const measure = async (kept: readonly unknown[]) => {
      const measured = await measureStorage(kept)
      if (isShown) setSizes(measured)
    }
    const stop = reaction(
      () => [settings.account.offlineFormData, settings.account.offlineDatabases, queue.queue],
      (kept) => void measure(kept).catch((error: unknown) => logFailure('[OFFLINE] Measuring the device', error)),
      { delay: 200, fireImmediately: true },
    )
    return () => {
      isShown = false
      stop()
    }
  }, [queue, settings])
  return sizes
}
