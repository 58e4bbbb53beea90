import { placeholderFor } from '@/navigation/PlaceholderScreen'

export const HealthKitPermissionSetupScreen = placeholderFor('HealthKitPermissionSetup')
