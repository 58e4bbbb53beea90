export { SettingsProvider, useSettings } from './SettingsProvider'
export type { SettingsState } from './SettingsStore'
export { DEFAULT_KIOSK_WIDGETS, useWidgets, type WidgetId, WIDGETS } from './widgets'
