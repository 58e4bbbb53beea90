import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const LoginScreen = () => <PlaceholderScreen name="Login" />
