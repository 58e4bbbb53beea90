import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const AuthLoadingScreen = () => <PlaceholderScreen name="AuthLoading" />
