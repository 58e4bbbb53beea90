import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const AthleteProfileScreen = () => <PlaceholderScreen name="AthleteProfile" />
