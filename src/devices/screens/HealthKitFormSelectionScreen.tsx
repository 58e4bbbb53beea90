import { placeholderFor } from '@/navigation/PlaceholderScreen'

export const HealthKitFormSelectionScreen = placeholderFor('HealthKitFormSelection')
