import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const PasswordExpiredScreen = () => <PlaceholderScreen name="PasswordExpired" />
