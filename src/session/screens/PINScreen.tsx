import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const PINScreen = () => <PlaceholderScreen name="PIN" />
