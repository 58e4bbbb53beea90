import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const MFASetupEmailScreen = () => <PlaceholderScreen name="MFASetupEmail" />
