import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const ChangePasswordScreen = () => <PlaceholderScreen name="ChangePassword" />
