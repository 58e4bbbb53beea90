export { SettingsProvider, useSettings } from './SettingsProvider'
export { DEFAULT_KIOSK_WIDGETS, useWidgets, type WidgetId, WIDGETS } from './widgets'
