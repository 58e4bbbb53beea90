import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const MFASetupAppScreen = () => <PlaceholderScreen name="MFASetupApp" />
