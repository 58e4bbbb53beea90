import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const SSOScreen = () => <PlaceholderScreen name="SSO" />
