import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const MFABackupCodesScreen = () => <PlaceholderScreen name="MFABackupCodes" />
