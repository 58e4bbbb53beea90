import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const KioskModeScreen = () => <PlaceholderScreen name="KioskMode" />
