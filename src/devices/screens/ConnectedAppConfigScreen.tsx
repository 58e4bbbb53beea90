import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const ConnectedAppConfigScreen = () => <PlaceholderScreen name="ConnectedAppConfig" />
