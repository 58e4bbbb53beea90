import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const ProfileScreen = () => <PlaceholderScreen name="Profile" />
