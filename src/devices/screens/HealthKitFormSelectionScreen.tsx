import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const HealthKitFormSelectionScreen = () => <PlaceholderScreen name="HealthKitFormSelection" />
