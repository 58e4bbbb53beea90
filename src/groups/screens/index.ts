/*
 * Maps two route names to functions that return their screens. The check against ScreenRegistry
 * keeps the exact keys, and the exports below serve direct imports.
 */
import type { ScreenRegistry } from '@/navigation'

import { AthleteProfileScreen } from './AthleteProfileScreen'
import { AthleteSelectionScreen } from './AthleteSelectionScreen'

export const GroupsScreens = {
  AthleteSelection: () => AthleteSelectionScreen,
  AthleteProfile: () => AthleteProfileScreen,
} satisfies ScreenRegistry

export { MissingGroup } from './MissingGroup'
export { RecentActivityScreen } from './RecentActivityScreen'
export { SwitchGroupSheet } from './switchGroup/SwitchGroupSheet'
export { AthleteSelectionScreen }
