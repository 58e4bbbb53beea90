import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake'

import type { KeepAwake } from './contract'

export * from './contract'

const TAG = 'app'

// Some browsers, and every page in the background, refuse. The screen then sleeps as ever.
export const keepAwake: KeepAwake = {
  start: () => void activateKeepAwakeAsync(TAG).catch(() => {}),
  end: () => void deactivateKeepAwake(TAG).catch(() => {}),
}
