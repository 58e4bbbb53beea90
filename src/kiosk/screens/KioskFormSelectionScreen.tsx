import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const KioskFormSelectionScreen = () => <PlaceholderScreen name="KioskFormSelection" />
