import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const LastLoginScreen = () => <PlaceholderScreen name="LastLogin" />
