import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const MFACodeScreen = () => <PlaceholderScreen name="MFACode" />
