import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const SettingsScreen = () => <PlaceholderScreen name="Settings" />
