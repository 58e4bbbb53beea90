import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const ReportListScreen = () => <PlaceholderScreen name="ReportList" />
