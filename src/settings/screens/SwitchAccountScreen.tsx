import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const SwitchAccountScreen = () => <PlaceholderScreen name="SwitchAccount" />
