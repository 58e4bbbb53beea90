export { ExpectedEntryBadge } from './ExpectedEntryBadge'
export { KioskFormSelectionScreen } from './KioskFormSelectionScreen'
export { KioskModeScreen } from './KioskModeScreen'
