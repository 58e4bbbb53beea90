import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const MFASelectionScreen = () => <PlaceholderScreen name="MFASelection" />
