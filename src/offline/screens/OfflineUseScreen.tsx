import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const OfflineUseScreen = () => <PlaceholderScreen name="OfflineUse" />
