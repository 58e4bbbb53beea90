import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const AthleteSelectionScreen = () => <PlaceholderScreen name="AthleteSelection" />
