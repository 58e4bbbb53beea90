export { KioskModeProvider, useKioskMode } from './KioskModeProvider'
