import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const ReportViewScreen = () => <PlaceholderScreen name="ReportView" />
