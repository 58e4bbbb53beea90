import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const PrivacyScreen = () => <PlaceholderScreen name="Privacy" />
