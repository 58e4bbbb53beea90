import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const DashboardViewScreen = () => <PlaceholderScreen name="DashboardView" />
