import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const CreateReportDateScreen = () => <PlaceholderScreen name="CreateReportDate" />
