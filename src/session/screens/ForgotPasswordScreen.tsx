import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const ForgotPasswordScreen = () => <PlaceholderScreen name="ForgotPassword" />
