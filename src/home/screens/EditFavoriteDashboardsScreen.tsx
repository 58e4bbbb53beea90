import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const EditFavoriteDashboardsScreen = () => <PlaceholderScreen name="EditFavoriteDashboards" />
