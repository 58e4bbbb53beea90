import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const MFASetupSMSScreen = () => <PlaceholderScreen name="MFASetupSMS" />
