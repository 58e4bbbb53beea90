import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const HealthKitConfigurationScreen = () => <PlaceholderScreen name="HealthKitConfiguration" />
