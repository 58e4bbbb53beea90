import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const ConnectedAppsScreen = () => <PlaceholderScreen name="ConnectedApps" />
