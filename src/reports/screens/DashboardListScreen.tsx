import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const DashboardListScreen = () => <PlaceholderScreen name="DashboardList" />
