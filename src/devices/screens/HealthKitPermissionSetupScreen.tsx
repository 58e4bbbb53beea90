import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const HealthKitPermissionSetupScreen = () => <PlaceholderScreen name="HealthKitPermissionSetup" />
