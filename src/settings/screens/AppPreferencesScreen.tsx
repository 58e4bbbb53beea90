import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const AppPreferencesScreen = () => <PlaceholderScreen name="AppPreferences" />
