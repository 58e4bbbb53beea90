import type { ScreenRegistry } from '@/navigation'

import { AthleteProfileScreen } from './AthleteProfileScreen'
import { AthleteSelectionScreen } from './AthleteSelectionScreen'

export const GroupsScreens: ScreenRegistry<'AthleteSelection' | 'AthleteProfile'> = {
  AthleteSelection: AthleteSelectionScreen,
  AthleteProfile: AthleteProfileScreen,
}

export { ExpectedEntryBadge } from './ExpectedEntryBadge'
export { RecentActivityScreen } from './RecentActivityScreen'
export { KioskModeScreen } from './KioskModeScreen'
export { KioskFormSelectionScreen } from './KioskFormSelectionScreen'
export { SwitchGroupSheet } from './switchGroup/SwitchGroupSheet'
export { AthleteSelectionScreen }
