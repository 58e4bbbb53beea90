import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const ConnectedAppAuthScreen = () => <PlaceholderScreen name="ConnectedAppAuth" />
