import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const RecentActivityScreen = () => <PlaceholderScreen name="RecentActivity" />
