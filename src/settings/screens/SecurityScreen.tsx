import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const SecurityScreen = () => <PlaceholderScreen name="Security" />
