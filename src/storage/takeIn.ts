import { isRecord, readJSON } from '@/api'
import type { KeyValueStore } from '@/platform/key-value'

import { readDamaged } from './readDamaged'
import type { AccountSettings } from './records'

/** All entries wait in one record. The rest is as it was, but a kiosk goes on until its coach ends it. */
function joinSettings(own: Partial<AccountSettings>, other: Partial<AccountSettings>): Partial<AccountSettings> {
  const { kioskMode, kioskFormIds, kioskExpectedEntryRules = [] } = other
  return {
    ...other,
    ...own,
    ...(kioskMode && { kioskMode, kioskFormIds, kioskExpectedEntryRules }),
    offlineFiles: { ...other.offlineFiles, ...own.offlineFiles },
    offlineQueue: [...(other.offlineQueue ?? []), ...(own.offlineQueue ?? [])],
  }
}

function readSettings(text: string): Partial<AccountSettings> {
  const settings = readJSON(text) ?? readDamaged(text)
  return isRecord(settings) ? settings : {}
}

/** The device can open an account's store again. Joins to it what another one has taken in its place. */
export function takeIn(store: KeyValueStore, other: KeyValueStore) {
  if (other.meanwhile) takeIn(other, other.meanwhile)
  for (const key of other.keys()) {
    const text = other.get(key) ?? ''
    const own = store.get(key)
    if (own === undefined) store.set(key, text)
    else if (key === 'settings') {
      const damaged = [own, text].filter((one) => !isRecord(readJSON(one)))
      for (const [place, one] of damaged.entries()) store.set(`${key}.unreadable.${Date.now() + place}`, one)
      store.set(key, JSON.stringify(joinSettings(readSettings(own), readSettings(text))))
    }
  }
  other.clear()
}
