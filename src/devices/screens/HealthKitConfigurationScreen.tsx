import { placeholderFor } from '@/navigation/PlaceholderScreen'

export const HealthKitConfigurationScreen = placeholderFor('HealthKitConfiguration')
