import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const OfflinePendingUploadsScreen = () => <PlaceholderScreen name="OfflinePendingUploads" />
